using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Turns the number of a camera view into settings of the <see cref="CarCameras"/> component on the same object, and switches
/// the sound between inside and outside.
/// </summary>
public partial class CarCamerasController : Component, IVehicleViews
{
    /// <summary>Numbers of the views in the order in which the camera button cycles through them.</summary>
    public static readonly int[] sortedCams = [0, 9, 12, 1, 2, 8, 3, 4, 5, 6, 7];

    /// <summary>Text ids of the cameras by number.</summary>
    public static readonly string[] CamNameIds =
    [
        "NormalCam",
        "DriverCam",
        "HoodCam",
        "FixedCam1",
        "FixedCam2",
        "FixedCam3",
        "FixedCam4",
        "FixedCam5",
        "CinematicCam",
        "ZoomedCam",
        "WinchCamF",
        "WinchCamR",
        "WideCam",
        "WideCam",
    ];

    public CarCameras? carCameras { get; private set; }
    float sizex;
    float sizey;
    float sizez;

    /// <summary>
    /// Position of the current view in the order in which the camera button cycles through them: an index in <see
    /// cref="sortedCams"/>.
    /// </summary>
    int i;

    /// <summary>Factors for the distance up to which shadows are drawn, by camera number.</summary>
    float[] shadowDistanceMults =
    [
        1.3f,
        0.1f,
        0.4f,
        0.4f,
        5,
        0.3f,
        0.3f,
        1,
        3.5f,
        1,
        1,
        1,
        1,
        1,
        1,
        1,
        1,
    ];

    public int cameraIndex { get; private set; }
    double lastCycleTime;
    Routine? shaker;
    Routine? soundChange;

    /// <summary>
    /// Near plane of the chase camera in metres. At 1 m, it would clip the water when the camera is close above it.
    /// </summary>
    const float ChaseNear = 0.3f;

    /// <summary>Number of the view from the hood. The engine isn't muffled there, unlike in the views from inside the cab.</summary>
    const int OnHood = 2;

    static bool IsInterior(int index) => index is 1 or 2 or 3;

    protected override void OnCreated()
    {
        carCameras = Get<CarCameras>();
        PlayerVehicle.Views = this;
        GameStateManager.Releaser += ReleaseReferences;
    }

    protected override void OnFirstFrame()
    {
        SetCamera(0);
    }

    public void SetCamera(int index) => SetCamera(index, carCameras!.mtarget, false, false);

    public void Follow(GameObject vehicle)
    {
        i = 0;
        SetCamera(0, vehicle, true, false);
        PlayerVehicle.IsSeenFromInside = false;
        carCameras!.ResetCamera();
    }

    /// <summary>Selects a camera view.</summary>
    /// <param name="index">The view's number.</param>
    /// <param name="target">The vehicle.</param>
    /// <param name="newTarget">Whether the camera followed another vehicle before.</param>
    /// <param name="inverse">Whether the camera looks at the vehicle's front.</param>
    void SetCamera(int index, GameObject? target, bool newTarget, bool inverse)
    {
        if (index < 0 || index >= shadowDistanceMults.Length)
            return;
        CarCameras rig = carCameras!;
        cameraIndex = rig.ind = index;
        if (newTarget && target != null)
            (rig.mtarget, rig.targetBody) = (target, target!.Get<RigidBody>());
        if (Quality.Current is { } quality)
            Renderer.ShadowDistance = quality.shadowDistance * shadowDistanceMults[index];
        rig.driverView = false;
        if (target != null)
            ShowPanes(target!, !IsInterior(index));
        rig.zoomAmount = CarCameras.cameraDistance.Value;
        rig.yawAngle = 0;
        if (index is 10 or 11)
            ShowWinch(rig, index == 10);
        else if (target != null)
            Show(rig, index, target!, inverse);
        if ((rig.thisCamera == null ? Camera.Main : rig.thisCamera) is { } camera)
            camera.Near = rig.mycamera == CarCameras.Cameras.FixedTo ? 0.1f : ChaseNear;
    }

    void Show(CarCameras rig, int index, GameObject target, bool inverse)
    {
        float aspect = ResolutionManager.Aspect();
        float usual =
            aspect < 1.5f ? 55
            : aspect >= 1.8f ? 45
            : 50;
        switch (index)
        {
            case 0 or 9 or 12:
                rig.mycamera = CarCameras.Cameras.SmoothLookAt;
                rig.UpdateTarget(target);
                (float view, float distance) = index switch
                {
                    9 => (0.66f, 1.5f),
                    12 => (1.3f, 0.95f),
                    _ => (1f, 1f),
                };
                rig.fov = usual * view;
                rig.rotationDamping = inverse ? 10 : 5;
                rig.yawAngle = inverse ? 180 : 0;
                if (!inverse)
                    rig.reverseVeloThreshold = IsDerby ? -6 : -3;
                rig.heightDamping = 6;
                rig.preSetDistance *= distance;
                ToInteriorAudio(false);
                break;
            case 1:
                StandOn(rig, target, "Fixed_Camera_Driver_View", true);
                rig.driverView = true;
                rig.fov =
                    aspect < 1.5f ? 85
                    : aspect >= 1.8f ? 65
                    : 75;
                break;
            case 2 or 3 or 5 or 6 or 7:
                string anchor = index switch
                {
                    2 => "Fixed_Camera_Hood",
                    3 => "Fixed_Camera_Interior",
                    5 => "Fixed_Camera_1",
                    6 => "Fixed_Camera_2",
                    _ => "Fixed_Camera_3",
                };
                StandOn(rig, target, anchor, false);
                if (index is 5 or 6)
                    rig.aside = BesideWheels(target, rig.target!);
                else if (index == 2)
                    rig.height = OverHood(target, rig.target!);
                else if (index == 3)
                    LookPastSeats(rig, target);
                rig.driverView = index == 7;
                rig.fov = 75;
                break;
            case 4:
                rig.mycamera = CarCameras.Cameras.SmoothLookAt;
                rig.UpdateTarget(target);
                (rig.rotationDamping, rig.heightDamping) = (3, 100);
                rig.distance = rig.preSetDistance =
                    3 * MathF.Max(FindMaxBoundingSize(target.GetAllInChildren<Collider>()), 4);
                rig.height = rig.distance / 2;
                (rig.yawAngle, rig.fov, rig.pitchAngle) = (0, 65, -rig.height / 1.5f);
                break;
            case 8:
                rig.mycamera = CarCameras.Cameras.Cinematic;
                rig.UpdateTarget(target);
                break;
        }
    }

    static bool IsDerby => PlayerVehicle.Run is { IsDerby: true };

    /// <summary>
    /// In a derby, lets the chase camera look backwards only at higher speed, because drivers reverse all the time to ram
    /// others. Called when a mission begins.
    /// </summary>
    public void CheckDerby()
    {
        if (IsDerby)
            (carCameras!.rotationDamping, carCameras.reverseVeloThreshold) = (6, -6);
    }

    /// <summary>Shows or hides the vehicle's window panes. Views from inside hide them for a clear view.</summary>
    static void ShowPanes(GameObject vehicle, bool shown)
    {
        foreach (GameObject o in vehicle.Tree())
            if (o.Name.StartsWith("Glass") && o.Get<MeshRenderer>() is { } pane)
                pane.Enabled = shown;
    }

    static void StandOn(CarCameras rig, GameObject vehicle, string anchor, bool includeInactive)
    {
        rig.mycamera = CarCameras.Cameras.FixedTo;
        foreach (GameObject o in vehicle.Tree(includeInactive))
            if (o.Name == anchor || o.Tag == anchor)
                rig.target = o;
        rig.pitchAngle = rig.yawAngle = rig.distance = rig.height = rig.aside = 0;
    }

    /// <summary>
    /// Returns by how many metres the view from the hood must be raised to see over parts on the hood, such as an air scoop.
    /// anchor marks the view's normal position.
    /// </summary>
    static float OverHood(GameObject vehicle, GameObject anchor)
    {
        const float room = 0.25f;
        Vector3 eye = vehicle.InverseTransformPoint(anchor.Position);
        Bounds before = new(eye - new Vector3(0.4f, 0, 0), eye + new Vector3(0.4f, 0.8f, 1.6f));
        float top = eye.Y;
        foreach (MeshRenderer part in vehicle.GetAllInChildren<MeshRenderer>())
        {
            Matrix4x4 pose = part.Object.ToWorld * vehicle.ToLocal;
            if (part.Mesh is not { } mesh || !before.Overlaps(mesh.Bounds.Transformed(pose)))
                continue;
            foreach (Vector3 corner in mesh.Positions)
                if (Vector3.Transform(corner, pose) is var at && before.Contains(at))
                    top = MathF.Max(top, at.Y);
        }
        return top > eye.Y ? top + room - eye.Y : 0;
    }

    /// <summary>
    /// Moves the view from behind the seats to the side, or up and forwards, so that no seat back fills the picture.
    /// </summary>
    static void LookPastSeats(CarCameras rig, GameObject vehicle)
    {
        if (vehicle.Find("Fixed_Camera_Driver_View") is not { } seat)
            return;
        float below = seat.LocalPosition.Y - rig.target!.LocalPosition.Y;
        if (MathF.Abs(seat.LocalPosition.X) < 0.1f)
            rig.aside = 0.36f;
        // This view is normally behind the seats. If it is lower than the driver's eyes, raise it to their height and move it
        // forwards, between the seats.
        else if (below > 0.08f)
            (rig.height, rig.distance) = (below, -0.28f);
    }

    /// <summary>
    /// Returns by how many metres a side view must be moved outwards, so that wide wheels don't block it: positive to the
    /// right, negative to the left. anchor marks the view's normal position.
    /// </summary>
    static float BesideWheels(GameObject vehicle, GameObject anchor)
    {
        const float room = 0.55f;
        float side = vehicle.InverseTransformPoint(anchor.Position).X;
        float outermost = 0;
        foreach (Wheel wheel in vehicle.Get<Axles>()!.allWheels)
        {
            float middle = MathF.Abs(vehicle.InverseTransformPoint(wheel.Position).X);
            outermost = MathF.Max(outermost, middle + wheel.width * (wheel.dually ? 1.5f : 0.5f));
        }
        return MathF.Sign(side) * MathF.Max(0, outermost + room - MathF.Abs(side));
    }

    void ShowWinch(CarCameras rig, bool front)
    {
        if (PlayerVehicle.Current is not { } vehicle)
            return;
        GameObject? mount = vehicle.Object.Find(front ? "WinchMount" : "HitchRear");
        if (mount == null)
            return;
        rig.mycamera = CarCameras.Cameras.FixedTo;
        rig.target = mount;
        rig.yawAngle = rig.pitchAngle = rig.aside = 0;
        rig.distance = -PastEnd(vehicle.Object, mount!);
        rig.height = OverGround(mount!, -rig.distance);
        rig.fov = 85;
        ToInteriorAudio(false);
    }

    /// <summary>
    /// Returns by how many metres a winch's view must be raised, so that it isn't blocked when the vehicle's end is in a bank
    /// or under water.
    /// </summary>
    /// <param name="mount">The winch's mount on the vehicle.</param>
    /// <param name="past">Distance in metres from the mount forwards to the camera.</param>
    static float OverGround(GameObject mount, float past)
    {
        const float Clear = 0.6f;
        const float Highest = 4;
        float ground = float.MinValue;
        Vector3 eye = mount.Position + past * mount.Forward;
        for (int metres = 0; metres <= 3; metres++)
        {
            Vector3 at = eye + metres * mount.Forward;
            if (LevelInfo.Current is { } level && level != null)
                ground = MathF.Max(ground, level.File.HeightAt(at.X, at.Z));
        }
        foreach (WaterPhysicsManager water in GameObject.FindAll<WaterPhysicsManager>())
            if (water.Holds(eye))
                ground = MathF.Max(ground, water.Position.Y);
        return Math.Clamp(ground + Clear - eye.Y, 0, Highest);
    }

    /// <summary>
    /// Returns by how many metres a winch's view must be moved away from the vehicle, so that its bumper, hook or lowered bed
    /// don't block it. mount is where the winch is attached.
    /// </summary>
    static float PastEnd(GameObject vehicle, GameObject mount)
    {
        // Area around the winch, at one end of the vehicle, in which the vehicle's parts can block the view. Masts and flags
        // are outside it.
        Bounds end = new(new Vector3(-1.2f, -2, 0), new Vector3(1.2f, 1, 7));
        float outermost = 0;
        foreach (MeshRenderer part in vehicle.GetAllInChildren<MeshRenderer>())
        {
            Matrix4x4 pose = part.Object.ToWorld * mount.ToLocal;
            if (part.Mesh is not { } mesh || !end.Overlaps(mesh.Bounds.Transformed(pose)))
                continue;
            foreach (Vector3 corner in mesh.Positions)
                if (Vector3.Transform(corner, pose) is var at && end.Contains(at))
                    outermost = MathF.Max(outermost, at.Z);
        }
        return outermost;
    }

    /// <summary>
    /// Switches to the next camera view. If the last switch was over two seconds ago, selects the first view instead, or the
    /// second if the first was active.
    /// </summary>
    public void CycleCam()
    {
        if (Clock.Time - lastCycleTime > 2)
            i = i > 0 ? 0 : 1;
        else
            i = (i + 1) % sortedCams.Length;
        Choose(sortedCams[i]);
        lastCycleTime = Clock.Time;
    }

    /// <summary>Selects a camera view. Views from inside the vehicle also muffle the sound and make the window panes clear.</summary>
    public void Choose(int index)
    {
        SetCamera(index);
        bool inside = IsInterior(cameraIndex);
        ToInteriorAudio(inside);
        PlayerVehicle.IsSeenFromInside = inside;
        PlayerVehicle.Current.Living()?.Dirt.RefreshWindows();
    }

    public void LookBack(bool state)
    {
        if (carCameras != null)
            carCameras!.lookingBack = state;
    }

    void ToInteriorAudio(bool interior)
    {
        string target =
            !interior ? MixerStates.Exterior
            : cameraIndex == OnHood || PlayerVehicle.Current is { hasNoisyInterior: true }
                ? MixerStates.InteriorNoisy
            : MixerStates.Interior;
        if (MixerStates.Active == target)
            return;
        MixerStates.Active = target;
        StopRoutine(soundChange);
        if (GameStateManager.timeSinceLastSceneLoad < 5)
            Mixer.TransitionTo(target, 3);
        else
            soundChange = StartRoutine(Transitioner(target, MixerStates.Transition));
    }

    static IEnumerator Transitioner(string target, string intermediate)
    {
        Mixer.TransitionTo(intermediate, 0.01f);
        yield return Wait.RealSeconds(0.01f);
        Mixer.TransitionTo(target, 0.3f);
    }

    /// <summary>
    /// Speeds in metres a second from which the image's edges are blurred and at which they are blurred most: 40 and 115 km/h.
    /// </summary>
    const float FirstBlur = 11;
    const float FullBlur = 32;
    const float MostBlur = 0.36f;

    protected override void OnFrame()
    {
        if (carCameras!.carDynamics == null || !carCameras.controllingBlur)
            return;
        float share = Maths.Clamp01(
            (carCameras.carDynamics!.velo - FirstBlur) / (FullBlur - FirstBlur)
        );
        // The streaks' length grows with the square of the blur's strength, and so evenly with speed.
        PostEffects.RadialBlur =
            Clock.TimeScale > 0 && carCameras.speedFx ? MostBlur * MathF.Sqrt(share) : 0;
    }

    protected override void OnDisabled() => PostEffects.RadialBlur = 0;

    /// <summary>Shakes the image, strongest at first.</summary>
    /// <param name="duration">
    /// Number of frames divided by 100, so 1 lasts one second at 100 frames a second, and longer at lower frame rates.
    /// </param>
    /// <param name="strength">The greatest movement in metres.</param>
    public void ShakeCamera(float duration, float strength)
    {
        StopRoutine(shaker);
        shaker = StartRoutine(Shake(duration, strength));
    }

    IEnumerator Shake(float shakeDuration, float shakeStrength)
    {
        for (float shakeTimer = 0; shakeTimer < shakeDuration; shakeTimer += 0.01f)
        {
            float left = (1 - shakeTimer / shakeDuration) * shakeStrength;
            carCameras!.jolt = new Vector3(
                Chance.Effects.Range(-left, left),
                Chance.Effects.Range(-left, left),
                Chance.Effects.Range(-left, left)
            );
            yield return Wait.Seconds(0.01f);
        }
        carCameras!.jolt = Vector3.Zero;
    }

    /// <summary>Length of the longest side of the vehicle's bounding box, without the wheels.</summary>
    float FindMaxBoundingSize(List<Collider> colliders)
    {
        Bounds all = Bounds.Empty;
        foreach (Collider collider in colliders)
            if (Layers.NameOf(collider.Object.Layer) != "Wheel")
                all.Include(collider.Bounds);
        (sizex, sizey, sizez) = all.IsEmpty ? (0, 0, 0) : (all.Size.X, all.Size.Y, all.Size.Z);
        return MathF.Max(sizex, MathF.Max(sizey, sizez));
    }

    void ReleaseReferences()
    {
        Log.Detail($"CarCamCon releasing");
        GameStateManager.Releaser -= ReleaseReferences;
    }

    protected override void OnDestroyed()
    {
        ReleaseReferences();
        if (ReferenceEquals(PlayerVehicle.Views, this))
            PlayerVehicle.Views = null;
    }

    GameObject? IVehicleViews.Followed => carCameras!.mtarget;

    bool IVehicleViews.IsInCab => carCameras!.driverView;

    void IVehicleViews.ResetCamera() => carCameras!.ResetCamera();

    void IVehicleViews.ResetCamera(Quaternion rotation, Vector3 position) =>
        carCameras!.ResetCamera(rotation, position);

    void IVehicleViews.KeepDistance(float metres) => carCameras!.preSetDistance = metres;
}
