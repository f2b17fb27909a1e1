using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Main camera of the level, placed around the player's vehicle: a damped chase view, views fixed to the vehicle, one
/// from above, and a camera at the roadside.
/// </summary>
public partial class CarCameras : Component
{
    public enum Cameras
    {
        SmoothLookAt = 0,
        MouseOrbit = 1,
        FixedTo = 2,
        Map = 3,
        Cinematic = 4,
    }

    /// <summary>
    /// Distance behind the vehicle that the player has chosen for the camera, as a factor; 1 is the usual distance.
    /// </summary>
    public static readonly Setting<float> cameraDistance = new("cameraDistance", 1);

    public Cameras mycamera;

    /// <summary>Target of the camera: the vehicle, or a place on it.</summary>
    public GameObject? target;

    /// <summary>The player's vehicle. <see cref="target"/> can also be a position on it, such as the driver's head.</summary>
    public GameObject? mtarget;
    public float preSetDistance = 3.5f;
    public float distance = 3.5f;
    public float height = 4.5f;

    /// <summary>Metres by which a fixed view is moved to the right of its normal position on the vehicle.</summary>
    public float aside;

    /// <summary>Sideways angle of the view in degrees, relative to the vehicle.</summary>
    public float yawAngle;
    public float pitchAngle = -2.5f;
    public float pitchMod;

    // What the player has set with the photo mode's sliders, one field for each: the camera's distance, height, sideways
    // turn, horizontal and vertical shift, field of view and roll.
    public float scrDistanceMod2;
    public float scrHeightMod;
    public float scrLRMod;
    public float scrPanMod;
    public float scrPanVMod;
    public float scrFovMod;
    public float scrRollMod;

    /// <summary>
    /// Change of the chase camera's distance by pinch or mouse wheel, which is added to <see cref="zoomAmount"/>. Negative
    /// values bring the camera nearer.
    /// </summary>
    public float scrDistanceMod3;

    public float rotationDamping = 6;
    public float heightDamping = 6;

    /// <summary>Field of view in degrees for the selected view.</summary>
    public float fov;
    Drivetrain? targetDrivetrain;
    public Camera? thisCamera { get; private set; }

    /// <summary>
    /// True for views from places on the vehicle that nothing can block, such as the driver's seat. For the other views, the
    /// camera moves away from obstacles.
    /// </summary>
    public bool driverView;
    public CarDynamics? carDynamics { get; private set; }
    public CarController? carController { get; private set; }
    public RigidBody? targetBody;

    /// <summary>Whether the camera blurs the image's edges at high speed. False while the photo mode controls the blur.</summary>
    public bool controllingBlur = true;

    /// <summary>Obstacles for the chase camera: ground and objects, but not vehicles and their parts.</summary>
    const uint lengthRayMask = GroundKinds.LayerMask;

    /// <summary>
    /// Present distance in metres of the chase camera behind the vehicle. It gets shorter while an obstacle is in the way.
    /// </summary>
    float distanceSetByRay;
    float prevDistanceSetByRay;

    /// <summary>Metres by which the chase camera is raised because an obstacle keeps it close behind the vehicle.</summary>
    float climb;

    /// <summary>Camera shake from an explosion, in metres.</summary>
    public Vector3 jolt;
    Vector3 joltShown;
    public bool lookingBack;

    /// <summary>
    /// How much of the height of <see cref="Overview"/> the chase camera is raised by, from 0 to 1, to see what is before the vehicle.
    /// </summary>
    public float overview;

    /// <summary>The chase camera's distance from the vehicle as a factor; 1 is the usual distance.</summary>
    public float zoomAmount = 1;

    /// <summary>Number of the selected view, as in CarCamerasController.CamNameIds.</summary>
    public int ind;

    /// <summary>True while the chase camera looks backwards, because the vehicle is reversing or the player looks back.</summary>
    bool camRev;
    public float reverseVeloThreshold = -2;
    bool needRecalcCinemaCam;
    public bool speedFx;
    public bool screenshotMode;
    float shakerMult = 1;

    /// <summary>
    /// Radius in metres of a sphere around the vehicle. Leaves between this sphere and the camera are thinned out, so that
    /// they don't hide the vehicle.
    /// </summary>
    const float VehicleSize = 3.4f;

    LevelInfo? level;

    Vector3 Right => Object.Right;

    protected override void OnFirstFrame()
    {
        thisCamera = Get<Camera>();
        level = LevelInfo.Current;
        zoomAmount = cameraDistance.Value;
        reverseVeloThreshold = -5;
        GameStateManager.Releaser += ReleaseReferences;
        StartRoutine(FindCar());
    }

    IEnumerator FindCar()
    {
        while (PlayerVehicle.Object == null)
            yield return null;
        UpdateTarget(PlayerVehicle.Object!);
        if (Get<CarCamerasController>() is { } controller)
            controller.SetCamera(0);
        ResetCamera();
    }

    public void UpdateTarget(GameObject t)
    {
        Log.Detail($"Called UpdateTarget {t.Name}");
        target = mtarget = t;
        targetBody = t.Get<RigidBody>();
        targetDrivetrain = t.Get<Drivetrain>();
        carDynamics = t.Get<CarDynamics>();
        carController = t.Get<CarController>();
        if (carDynamics == null)
            return;
        preSetDistance = distance = carDynamics!.camDistance;
        height = carDynamics.camHeight;
        yawAngle = 0;
        pitchAngle = carDynamics.camPitch;
    }

    /// <summary>Moves the camera to its place behind the vehicle at once, as after a reset.</summary>
    public void ResetCamera()
    {
        if (mtarget != null)
            ResetCamera(mtarget!.Rotation, mtarget.Position);
    }

    public void ResetCamera(Quaternion rotation, Vector3 position)
    {
        if (mycamera != Cameras.SmoothLookAt)
            return;
        (distanceSetByRay, climb) = (preSetDistance, 0);
        SetInstantSmoothLookAt(rotation, position);
    }

    void SetInstantSmoothLookAt(Quaternion rotation, Vector3 position) =>
        HandleSmoothLookAt(2, rotation, position);

    void ReleaseReferences()
    {
        Log.Detail($"CarCameras releasing");
        GameStateManager.Releaser -= ReleaseReferences;
        target = mtarget = null;
        level = null;
        targetDrivetrain = null;
        carDynamics = null;
    }

    protected override void OnDisabled() =>
        (Renderer.Subject, Renderer.EyesAdapt, Renderer.KeepsPlantsWhole) = (null, false, false);

    protected override void OnDestroyed() => ReleaseReferences();

    protected override void OnPhysicsStep()
    {
        if (targetBody != null && targetDrivetrain != null)
        {
            UpdateCameraDistance();
            FeelGround();
        }
    }

    /// <summary>
    /// Upward part of a surface's normal (1 is level ground) below which the surface stops the chase camera like a wall. The
    /// camera rises over gentler slopes.
    /// </summary>
    const float Gentle = 0.75f;

    /// <summary>Measures how far the chase camera can stand behind the vehicle before something is in the way.</summary>
    void UpdateCameraDistance()
    {
        if (screenshotMode)
            return;
        prevDistanceSetByRay = distanceSetByRay;
        float wanted = preSetDistance + Math.Clamp(targetDrivetrain!.velo / 90, 0, 1.1f);
        Vector3 from = targetBody!.Position + new Vector3(0, 1, 0);
        if (
            Physics.SphereCast(
                from,
                0.5f,
                Maths.Normal(Position - new Vector3(0, climb, 0) - from),
                wanted + 1,
                lengthRayMask,
                out Hit hit,
                targetBody
            )
            && hit.Normal.Y < Gentle
            && hit.Collider.Body == null
        )
            wanted = Math.Clamp(hit.Distance - 0.4f, 1.5f, wanted + 1);
        distanceSetByRay += 0.03f * (wanted - distanceSetByRay);
        climb += 0.02f * (RoomAbove(from) - climb);
    }

    /// <summary>
    /// Metres that the camera climbs if a wall stands right behind a vehicle that has backed up to it, because from a place so
    /// near it would see only the tail. It stays low enough to look ahead: a view from straight above is confusing. While the
    /// vehicle drives on, walls in bends only bring the camera nearer: from above, the roof would hide the way.
    /// </summary>
    float RoomAbove(Vector3 from)
    {
        // Parts of the usual distance at which the camera begins to climb and is at its highest, and metres per second from
        // which on the vehicle drives.
        const float Near = 0.5f;
        const float Nearest = 0.35f;
        const float Driving = 1;
        float lacking = Near - distanceSetByRay / preSetDistance;
        if (
            mycamera != Cameras.SmoothLookAt
            || lacking <= 0
            || targetDrivetrain!.signedVelo > Driving
        )
            return 0;
        float wanted = Maths.Clamp01(lacking / (Near - Nearest)) * 0.38f * preSetDistance;
        return Physics.SphereCast(
            from,
            0.5f,
            Vector3.UnitY,
            height + wanted,
            lengthRayMask,
            out Hit hit,
            targetBody
        )
            ? MathF.Max(0, hit.Distance - height)
            : wanted;
    }

    protected override void OnAfterFrame()
    {
        if (target == null || thisCamera == null)
            return;
        // The camera also moves while the game is paused or almost stopped: then by real time instead of game time.
        float dt = Clock.TimeScale < 0.1f ? Clock.RealDelta : Clock.Delta;
        Position -= joltShown;
        Renderer.EyesAdapt = true;
        Renderer.KeepsPlantsWhole = screenshotMode;
        Renderer.Subject =
            mycamera == Cameras.FixedTo ? null : (target!.Position + Vector3.UnitY, VehicleSize);
        switch (mycamera)
        {
            case Cameras.SmoothLookAt:
                HandleSmoothLookAt(dt, target!.Rotation, target.Position);
                break;
            case Cameras.FixedTo:
                StandOnVehicle(dt);
                break;
            case Cameras.Map:
                HandleMapCamera();
                break;
            case Cameras.Cinematic:
                WatchFromRoadside(dt);
                break;
        }
        joltShown = jolt;
        Position += jolt;
    }

    void HandleMapCamera()
    {
        Position = new Vector3(target!.Position.X, Position.Y, target.Position.Z);
        Vector3 angles = Object.EulerAngles;
        Object.EulerAngles = new Vector3(angles.X, target.EulerAngles.Y, angles.Z);
        needRecalcCinemaCam = true;
    }
}
