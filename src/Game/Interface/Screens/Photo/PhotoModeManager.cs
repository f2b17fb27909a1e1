namespace Vostrane.Game;

/// <summary>The photo mode's settings: view, lens, light, and who is visible. All are restored when the mode ends.</summary>
sealed class PhotoModeManager(UIManager ui)
{
    /// <summary>
    /// Actions that restore the settings changed by the photo mode, one for each setting. They run when the mode ends.
    /// </summary>
    readonly List<Action> givingBack = [];

    /// <summary>
    /// Colour of the sunlight or moonlight when the photo mode was opened; <see cref="defaultToSun"/> is the direction from
    /// which it came. The photo mode's sliders for light start from these values.
    /// </summary>
    Vector3 defaultSunColour;
    Vector3 defaultToSun;
    float defaultShadowDistance;
    float defaultFog;

    /// <summary>
    /// The sun's position in the sky. X is its compass direction, from -1 to 1 for a full circle; Y is its height, from 0 at
    /// the horizon to 0.5 overhead.
    /// </summary>
    public Vector2 Sun { get; private set; }

    // The photo mode's sliders begin at the level's present values, so that opening it changes nothing. Glow is the slider
    // position for bloom, Corners for the dark corners of the image, and Fog for the fog.
    public static float Glow => PostEffects.Bloom ? PostEffects.BloomIntensity / 3 : 0;
    public static float Corners => 10 * PostEffects.Vignette;
    public static float Fog => Sky.FogOn ? MathF.Sqrt(Sky.FogDensity / ThickestFog) : 0;

    /// <summary>Fraction of light that the thickest fog absorbs on each metre.</summary>
    const float ThickestFog = 0.15f;

    static CarCameras? Rig => Camera.Main.Living()?.Get<CarCameras>();

    static HeadlightController? Lamps =>
        PlayerVehicle.Current is { } vehicle ? vehicle.Get<HeadlightController>() : null;

    public static bool HeadlightsOn => Lamps is { headlightsOn: true };

    /// <summary>The dirt, 0 to 1, that a vehicle outdoors has at least in a photo: dust, and some mud at sills and wheels.</summary>
    const float LightCoat = 0.05f;

    /// <summary>How dirty the vehicle looks when the photo mode opens, 0 to 1.</summary>
    public static float Dirt =>
        PlayerVehicle.Current is not { vehiclePreset: { } build } ? 0
        : GameStateManager.isMenu ? build.dirtiness
        : MathF.Max(build.dirtiness, LightCoat);

    public void Begin()
    {
        // The picture on the screen has the same grass and shadows as the saved one.
        givingBack.Add(Quality.ShowAtItsBest());
        Keep(static () => PostEffects.RadialBlur, static v => PostEffects.RadialBlur = v);
        Keep(static () => PostEffects.Brightness, static v => PostEffects.Brightness = v);
        Keep(static () => PostEffects.Contrast, static v => PostEffects.Contrast = v);
        Keep(static () => PostEffects.Saturation, static v => PostEffects.Saturation = v);
        Keep(static () => PostEffects.Vignette, static v => PostEffects.Vignette = v);
        Keep(static () => PostEffects.Bloom, static v => PostEffects.Bloom = v);
        Keep(static () => PostEffects.BloomIntensity, static v => PostEffects.BloomIntensity = v);
        Keep(static () => PostEffects.BloomThreshold, static v => PostEffects.BloomThreshold = v);
        Keep(static () => PostEffects.DepthOfField, static v => PostEffects.DepthOfField = v);
        Keep(static () => PostEffects.AutoFocus, static v => PostEffects.AutoFocus = v);
        Keep(static () => PostEffects.InFocus, static v => PostEffects.InFocus = v);
        Keep(static () => PostEffects.Exposure, static v => PostEffects.Exposure = v);
        Keep(static () => Renderer.ShadowDistance, static v => Renderer.ShadowDistance = v);
        Keep(static () => Sky.ToSun, static v => Sky.ToSun = v);
        Keep(static () => Sky.SunColour, static v => Sky.SunColour = v);
        Keep(static () => Sky.FogOn, static v => Sky.FogOn = v);
        Keep(static () => Sky.FogDensity, static v => Sky.FogDensity = v);
        (defaultToSun, defaultSunColour) = (Maths.Normal(Sky.ToSun), Sky.SunColour);
        defaultFog = Sky.FogDensity;
        Sun = new Vector2(
            MathF.Atan2(-defaultToSun.X, -defaultToSun.Z) / MathF.PI,
            MathF.Asin(Math.Clamp(defaultToSun.Y, -1, 1)) / MathF.PI
        );
        KeepView();
        ShowSharply();
        defaultShadowDistance = Renderer.ShadowDistance;
        KeepLamps();
        HideSigns();
        Develop();
        if (!GameStateManager.isMenu && PlayerVehicle.Current is { } vehicle)
            Dress(vehicle);
        (views, wheelsTurned) = (null, 0);
        PhotoStance? stance =
            PlayerVehicle.Current is { } driven && PhotoStance.Suits(driven)
                ? new PhotoStance(driven)
                : null;
        ShowNextView();
        givingBack.Add(() => TurnWheels(0));
        if (stance != null)
            givingBack.Add(stance.End);
    }

    /// <summary>Shows the vehicle at work: with some dirt, its driver, and all that its wheels throw up.</summary>
    void Dress(VehicleInfo vehicle)
    {
        if (vehicle.vehiclePreset is { } build && build.dirtiness < LightCoat)
            UpdateDirt(LightCoat);
        HashSet<Material?> inside = [];
        // From afar, drivers in closed cabins aren't drawn otherwise.
        foreach (DriverFigure driver in vehicle.Object.GetAllInChildren<DriverFigure>())
        foreach (MeshRenderer part in driver.Object.GetAllInChildren<MeshRenderer>())
        {
            Keep(() => part.MiddleMesh, v => part.MiddleMesh = v);
            part.MiddleMesh = null;
            inside.UnionWith(part.Materials);
        }
        if (vehicle.Object.Find("Body")?.Get<MeshRenderer>() is { } cabin)
            inside.UnionWith(
                cabin.Materials.Where(static m => m?.Name.StartsWith("inter") == true)
            );
        LightenCabin(inside);
        LightenPanes(vehicle);
        RaiseDriver(vehicle);
        // Mud that seems dense while it moves looks thin in a still picture.
        const int Copies = 3;
        List<ParticleSystem> exhausts =
        [
            .. GameObject.FindAll<ExhaustSmoke>().SelectMany(static exhaust => exhaust.Clouds),
        ];
        List<ParticleSystem> thrown = vehicle.Object.GetAllInChildren<ParticleSystem>();
        // Metres around the body in which stones and drops would look like faulty pixels on it.
        const float Around = 0.25f;
        Matrix4x4 toVehicle = vehicle.Object.ToLocal;
        Bounds body = vehicle.Size.BodyBounds;
        Bounds clean = body.Grown(Around);
        // Dust beside the wheels would hide them: the trail begins behind the vehicle.
        Vector3 beside = new(0.9f, 0, 0);
        Vector3 wheels = new(0, 2, 0);
        Bounds free = new(body.Min - beside - wheels, body.Max + beside);
        // The spray of a front wheel would look like confetti before the doors.
        Vector3 spray = new(2.2f, 0, 0);
        Bounds unsprayed = new(body.Min - spray - wheels, body.Max + spray);
        foreach (ParticleSystem cloud in thrown.Except(exhausts))
            // A curtain of water is dense, and copies would blur its drops. Foam lies on the water and hides nothing.
            if (cloud.GetInParents<SplashCurtain>() == null && !cloud.Flat)
                givingBack.Add(cloud.Thicken(Copies, toVehicle, clean, unsprayed));
        // Dust is dense enough. It belongs to the land, as it stays behind.
        if (GameObject.FindFirst<Skidmarks>() is { } marks)
            foreach (ParticleSystem cloud in marks.Object.GetAllInChildren<ParticleSystem>())
                givingBack.Add(cloud.Thicken(0, toVehicle, clean, free));
    }

    /// <summary>
    /// Lightens the cabin and its driver, as photographers do with a lamp: both are in the shade, behind panes. The shorter the
    /// exposure, the stronger the lamp.
    /// </summary>
    void LightenCabin(IEnumerable<Material?> inside)
    {
        const float Lamp = 1.1f;
        foreach (Material? material in inside)
            if (material is not null)
            {
                Keep(() => material.Colour, v => material.Colour = v);
                Color usual = material.Colour;
                material.Colour = (usual * (Lamp / light)).WithAlpha(usual.A);
            }
    }

    /// <summary>
    /// Seats the driver of a closed cabin higher, as far as the roof allows: cameras near the ground see only his cap
    /// otherwise.
    /// </summary>
    void RaiseDriver(VehicleInfo vehicle)
    {
        // Metres from the eyes to the roof that the head with a cap needs, and the most that the driver is raised.
        const float Head = 0.27f;
        const float Most = 0.13f;
        if (
            vehicle.Object.Find("Driver Rig") is not { } rig
            || vehicle.Object.Find("Fixed_Camera_Driver_View") is not { } eyes
            || vehicle.Object.Find("Body/GlassLeft") == null
        )
            return;
        float room = vehicle.Size.BodyBounds.Max.Y - eyes.LocalPosition.Y - Head;
        Keep(() => rig.LocalPosition, v => rig.LocalPosition = v);
        rig.LocalPosition += Math.Clamp(room, 0, Most) * Vector3.UnitY;
    }

    /// <summary>
    /// Makes the panes a little clearer, as a polarising filter does, so that one sees the driver in the shade of his cabin.
    /// Panes that the player has tinted stay dark.
    /// </summary>
    void LightenPanes(VehicleInfo vehicle)
    {
        const float Tinted = 0.6f;
        const float Clearer = 0.4f;
        if (vehicle.vehiclePreset is not { } build)
            return;
        Color usual = new PaintColors(build).glassColor;
        if (usual.A > Tinted)
            return;
        VehicleMaterials own = vehicle.Materials;
        foreach (Material? pane in (Material?[])[own.glassMat, own.glass2Smat, own.glassDarkMat])
            if (pane != null)
            {
                vehicle.Paint.PaintGlass(usual.WithAlpha(Clearer * usual.A), pane);
                givingBack.Add(() => vehicle.Paint.PaintGlass(usual, pane));
            }
    }

    /// <summary>Factor on the light of sun and sky that stands for a shorter exposure.</summary>
    float light = 1;

    /// <summary>
    /// Gives the picture the look of a printed photo: richer colours, deeper shadows, slightly darker corners and a warm sun. On
    /// snow and sand the exposure is shorter, so that they keep their detail.
    /// </summary>
    void Develop()
    {
        UpdateFxDoF(FirstDepth);
        PostEffects.Contrast += 0.1f;
        PostEffects.Saturation += 0.08f;
        PostEffects.Vignette += 0.04f;
        Keep(static () => Sky.AmbientIntensity, static v => Sky.AmbientIntensity = v);
        if (GameStateManager.isMenu)
            return;
        const float OnSnow = 0.55f;
        const float OnSand = 0.72f;
        bool isSandy =
            PlayerVehicle.Current is { axles: { } axles }
            && axles.allWheels.Any(static wheel =>
                wheel.surfaceType == CarDynamics.SurfaceType.sand
            );
        light =
            LevelList.Current.IsSnowy ? OnSnow
            : isSandy ? OnSand
            : 0.9f;
        Sky.AmbientIntensity *= light;
        // Snow has to be white, also under a low, yellow sun.
        const float Whiter = 0.55f;
        defaultSunColour = LevelList.Current.IsSnowy
            ? light
                * Vector3.Lerp(
                    defaultSunColour,
                    new Vector3(Vector3.Dot(defaultSunColour, new Vector3(0.3f, 0.6f, 0.1f))),
                    Whiter
                )
            : light * new Vector3(1.04f, 1, 0.93f) * defaultSunColour;
        Sky.SunColour = defaultSunColour;
    }

    void Keep<T>(Func<T> read, Action<T> write)
    {
        T before = read();
        givingBack.Add(() => write(before));
    }

    /// <summary>
    /// Draws the scene in the window's full resolution while the photo mode is open. This takes longer, but nothing moves
    /// then.
    /// </summary>
    void ShowSharply()
    {
        if (
            Camera.Main is not { } camera
            || camera.Get<KCameraResolutionScaler>() is not { } scaler
        )
            return;
        float before = scaler.renderScale;
        scaler.renderScale = 1;
        givingBack.Add(() =>
        {
            if (scaler != null)
                scaler.renderScale = before;
        });
    }

    /// <summary>Switches to the outside view that photos need, and remembers the old view to restore it afterwards.</summary>
    void KeepView()
    {
        Keep(
            () => (ui.Viewpoint.camXrotation, ui.Viewpoint.camYrotation),
            v => ui.Viewpoint.Face(v.camXrotation, v.camYrotation)
        );
        if (Rig is not { } rig)
            return;
        rig.controllingBlur = false;
        PostEffects.RadialBlur = 0;
        if (
            rig.mycamera == CarCameras.Cameras.SmoothLookAt
            || rig.Get<CarCamerasController>() is not { } views
        )
            return;
        int before = views.cameraIndex;
        views.Choose(0);
        givingBack.Add(() =>
        {
            if (views != null)
                views.Choose(before);
        });
    }

    /// <summary>
    /// Position of the slider for depth of field in the yard: that of an 85 mm lens at f/6. In levels each view has its own.
    /// </summary>
    const float FirstDepth = 0.4f;

    /// <summary>Position of the slider for depth of field; 0 shows everything sharp.</summary>
    public float Depth { get; private set; }

    PhotoViews? views;

    /// <summary>The view that the photo mode's sliders start from.</summary>
    PhotoView view;

    /// <summary>
    /// Shows the vehicle in the best way that wasn't shown since the photo mode was opened. If the sun doesn't light that side,
    /// it moves, as if the photographer had waited for the right hour.
    /// </summary>
    public void ShowNextView()
    {
        if (Rig is not { } rig || PlayerVehicle.Current is not { } vehicle)
            return;
        views ??= new PhotoViews(rig, vehicle);
        PhotoViews.Take take = views.Next();
        float around = take.View.Around;
        Pose = new PhotoPose(
            take.View,
            around + 180,
            Sun: Sun with
            {
                X = Angles.Difference(0, take.Sun + 180) / 180,
            },
            WheelsTurned: WheelsToLens(vehicle)
                * -MathF.Sign(around)
                * (MathF.Abs(around) < 90 ? 1 : -1),
            Depth: take.Kind.Depth,
            Fog: take.Kind.Haze * defaultFog,
            // A moving vehicle would seem to be parked on sharp land.
            Motion: take.Kind.Pans ? 1 : 0.65f
        );
    }

    /// <summary>The present view in a level. Setting it shows that view again.</summary>
    public PhotoPose Pose
    {
        get =>
            Rig is { } rig
                ? new PhotoPose(
                    view,
                    ui.Viewpoint.camXrotation,
                    ui.Viewpoint.camYrotation,
                    rig.scrDistanceMod2,
                    rig.scrDistanceMod3,
                    rig.scrFovMod,
                    rig.scrHeightMod,
                    new Vector2(rig.scrPanMod, rig.scrPanVMod),
                    rig.scrLRMod,
                    rig.scrRollMod,
                    Sun,
                    wheelsTurned,
                    Depth,
                    Sky.FogDensity,
                    Motion
                )
                : default;
        set
        {
            if (Rig is not { } rig)
                return;
            view = value.View;
            ui.Viewpoint.Face(value.Turn, value.Tilt);
            (rig.scrDistanceMod2, rig.scrDistanceMod3) = (value.Distance, value.Zoom);
            (rig.scrFovMod, rig.scrHeightMod) = (value.Lens, value.Height);
            (rig.scrPanMod, rig.scrPanVMod) = (value.Shift.X, value.Shift.Y);
            (rig.scrLRMod, rig.scrRollMod) = (value.Aside, value.Roll);
            TurnSun(value.Sun);
            TurnWheels(value.WheelsTurned);
            UpdateFxDoF(value.Depth);
            (Sky.FogDensity, Motion) = (value.Fog, value.Motion);
            rig.Show(view);
            (rig.yawAngle, rig.pitchMod) = (value.Turn, value.Tilt * Viewpoint.PhotoTilt);
            rig.ResetCamera();
            Expose();
        }
    }

    /// <summary>
    /// Degrees by which the front wheels turn, so that the camera sees their rims. In a bend they stay as the driver steers
    /// them.
    /// </summary>
    static float WheelsToLens(VehicleInfo vehicle)
    {
        const float Standing = 20;
        const float Driving = 8;
        const float Slow = 0.5f;
        // The least turning in radians per second that counts as a bend.
        const float Bend = 0.15f;
        return vehicle.myBody is not { } body || body.Velocity.Length() < Slow ? Standing
            : MathF.Abs(body.AngularVelocity.Y) < Bend ? Driving
            : 0;
    }

    /// <summary>Degrees by which the front wheels are turned for the photo at present; positive to the right.</summary>
    float wheelsTurned;

    /// <summary>
    /// Turns the visible front wheels. In a room, where the world goes on, they stay as the driver steers them.
    /// </summary>
    void TurnWheels(float degrees)
    {
        if (
            PlayerVehicle.Current is not { axles: { } axles } vehicle
            || Clock.TimeScale > 0 && degrees != 0
            || wheelsTurned == degrees
        )
            return;
        Quaternion turn = Angles.AngleAxis(degrees - wheelsTurned, vehicle.Object.Up);
        wheelsTurned = degrees;
        foreach (Wheel wheel in axles.frontAxle.wheels)
            if (wheel.model != null && wheel.maxSteeringAngle > 0)
                wheel.model!.Rotation = turn * wheel.model.Rotation;
    }

    /// <summary>
    /// How far the land is streaked behind a moving vehicle that the camera follows, as a factor on the exposure time; 0 shows
    /// it sharp.
    /// </summary>
    public float Motion { get; set; }

    /// <summary>
    /// Sets up focus and motion blur for the camera's present place. The vehicle is sharp from bumper to bumper.
    /// </summary>
    public void Expose()
    {
        PostEffects.InFocus = FindFocus();
        PostEffects.Exposure = FindExposure();
    }

    /// <summary>
    /// The distances in metres between which the vehicle stands ahead of the camera; null if the camera looks elsewhere.
    /// </summary>
    static Vector2? FindFocus()
    {
        const float Aside = 15;
        if (
            Camera.Main is not { } camera
            || PlayerVehicle.Current is not { axles: not null } vehicle
        )
            return null;
        Vector3 way = vehicle.Size.Middle - camera.Position;
        float size = vehicle.Size.Dimensions.Length() / 2;
        float seen = MathF.Atan(size / MathF.Max(way.Length(), 0.1f)) * Angles.ToDegrees;
        if (Angles.Between(way, camera.Object.Forward) > seen + Aside)
            return null;
        Bounds box = vehicle.Size.WithWheels;
        (float near, float far) = (float.MaxValue, 0);
        foreach (Vector3 corner in PhotoViews.CornersOf(box))
        {
            Vector3 place = vehicle.Object.TransformPoint(corner);
            float ahead = Vector3.Dot(place - camera.Position, camera.Object.Forward);
            (near, far) = (MathF.Min(near, ahead), MathF.Max(far, ahead));
        }
        return new Vector2(MathF.Max(near, camera.Near), MathF.Max(far, 2 * camera.Near));
    }

    /// <summary>
    /// Tells how the camera, the vehicles and the wheels move during the exposure. The wheels always turn, while the land is
    /// only streaked if <see cref="Motion"/> asks for it. Null if nothing moves.
    /// </summary>
    Exposure? FindExposure()
    {
        // Exposure times in seconds if Motion is 1. The slower a vehicle drives, the longer photographers leave the shutter open:
        // here until it has driven Way metres.
        const float Shortest = 1 / 50f;
        const float Longest = 1 / 12f;
        const float Way = 0.24f;
        // What moves more slowly than this, in metres a second, looks sharp anyway.
        const float Slow = 1;
        float speed = PlayerVehicle.Current is { myBody: { } driven }
            ? driven.Velocity.Length()
            : 0;
        float time = Motion * Math.Clamp(Way / MathF.Max(speed, Slow), Shortest, Longest);
        return
            !GameStateManager.isMenu
            && Camera.Main is { } camera
            && PlayerVehicle.Current is { myBody: { } body, axles: { } axles } vehicle
            && (body.Velocity.Length() > Slow || axles.allWheels.Any(Spins))
            ? new Exposure(
                Follow(vehicle.Size.Middle - camera.Position, time * body.Velocity),
                [
                    .. GameObject
                        .FindAll<VehicleInfo>()
                        .Where(static v => v.myBody != null)
                        .OrderBy(v => Vector3.DistanceSquared(v.Position, vehicle.Position))
                        .Take(3)
                        .Select(v => new Exposure.Vehicle(BoxOf(v), time * v.myBody!.Velocity)),
                ],
                [.. axles.allWheels.Where(static w => w.model != null).Select(Turning)]
            )
            : null;

        static bool Spins(Wheel wheel) => MathF.Abs(wheel.angularVelocity) > 2 * Slow;

        // The turn, as an axis whose length is the angle in radians, by which a camera follows what moves at this distance.
        static Vector3 Follow(Vector3 distance, Vector3 way) =>
            Vector3.Cross(distance, way) / distance.LengthSquared();
    }

    /// <summary>
    /// Returns the transform from the world to a box round the vehicle, with coordinates from -1 to 1. Motion blur treats all
    /// that is inside as moving with the vehicle.
    /// </summary>
    static Matrix4x4 BoxOf(VehicleInfo vehicle)
    {
        // The box's lower side is Clearance metres above the ground. Above the body it leaves Luggage metres of room for what is
        // on a roof rack, and beside it Spare metres for mounted parts.
        const float Clearance = 0.25f;
        const float Luggage = 0.85f;
        const float Spare = 0.7f;
        // Room in metres that the box has in front of the vehicle and behind it, for winches and spare wheels.
        const float SpareWheel = 1.2f;
        VehicleSize size = vehicle.Size;
        float low = Clearance - size.HeightOnWheels;
        float high = size.BodyBounds.Max.Y + Luggage;
        Vector3 middle = vehicle.Object.InverseTransformPoint(size.Middle) with
        {
            Y = (low + high) / 2,
        };
        return vehicle.Object.ToLocal
            * Matrix4x4.CreateTranslation(-middle)
            * Matrix4x4.CreateScale(
                2 / (size.Dimensions.X + Spare),
                2 / (high - low),
                2 / (size.Dimensions.Z + SpareWheel)
            );
    }

    static Exposure.Wheel Turning(Wheel wheel)
    {
        // Seconds, which is enough at walking pace, and the most radians: a longer blur would turn lugs and letters to stripes.
        const float Longest = 1 / 30f;
        const float Most = 0.24f;
        // Splashes before a wheel would be turned with it, to a white disc.
        const float InWater = 1 / 700f;
        float time = wheel.waterDetector is { inWater: true } ? InWater : Longest;
        return new(
            wheel.model!.Position,
            wheel.model.Right,
            wheel.radius,
            Math.Clamp(time * wheel.angularVelocity, -Most, Most)
        );
    }

    // The photo mode's sliders begin at the camera's present values, so that opening it doesn't change the view. These are
    // the slider positions for the camera's distance, its lens, its shift to the side, and its height.
    public static float ViewDistance => Rig is { } rig ? rig.scrDistanceMod2 : 0;
    public static float Lens => Rig is { } rig ? rig.scrFovMod : 0;
    public static float Aside => Rig is { } rig ? rig.scrLRMod : 0;
    public static float LookHeight => Rig is { } rig ? rig.scrHeightMod : 0;

    void KeepLamps()
    {
        if (Lamps is not { } lamps)
            return;
        (bool on, bool full) = (lamps.headlightsOn, lamps.highBeamsOn);
        givingBack.Add(() =>
        {
            if (lamps != null && (lamps.headlightsOn, lamps.highBeamsOn) != (on, full))
                lamps.ToggleLights(on, full);
        });
    }

    /// <summary>
    /// Hides what would spoil a photo: the signs by which missions show the way, crates to collect, and the decorations that
    /// stand at the level's start on holidays.
    /// </summary>
    void HideSigns()
    {
        foreach (MeshRenderer shown in GameObject.FindAll<MeshRenderer>())
            if (
                shown.Enabled
                && (
                    MissionLooks.IsSign(shown)
                    || shown.GetInParents<Crate>() != null
                    || shown.GetInParents<DecorManager>() != null
                )
            )
            {
                shown.Enabled = false;
                givingBack.Add(() =>
                {
                    if (shown != null)
                        shown.Enabled = true;
                });
            }
    }

    public void End()
    {
        MoveCamera(
            static rig =>
                (
                    rig.scrDistanceMod2,
                    rig.scrHeightMod,
                    rig.scrLRMod,
                    rig.scrPanMod,
                    rig.scrPanVMod,
                    rig.scrFovMod,
                    rig.scrRollMod,
                    rig.controllingBlur,
                    rig.screenshotMode
                ) = (0, 0, 0, 0, 0, 0, 0, true, false),
            static yard =>
                (
                    yard.scrDistanceMod2,
                    yard.scrHeightMod,
                    yard.scrLRMod,
                    yard.scrPanMod,
                    yard.scrPanVMod,
                    yard.scrFovMod,
                    yard.scrRollMod
                ) = (0, 0, 0, 0, 0, 0, 0)
        );
        foreach (Action giveBack in givingBack)
            giveBack();
        givingBack.Clear();
        ToggleHideDriver(false);
        ToggleHideExhaustSmoke(false);
        ToggleHideSkidSmoke(false);
        ToggleHideSkidMarks(false);
        PlayerVehicle.Current.Living()?.Dirt.ShowOwnDirt();
        if (Rig is not { } chase)
            return;
        chase.yawAngle = ui.Viewpoint.camXrotation;
        chase.Show(null);
    }

    /// <summary>Runs an action on the active camera: <c>inLevel</c> on the driving camera, or <c>inYard</c> on the yard's.</summary>
    static void MoveCamera(Action<CarCameras> inLevel, Action<MainMenuCameraController> inYard)
    {
        if (Rig is { } rig)
            inLevel(rig);
        else if (Viewpoint.MenuCamera is { } yard)
            inYard(yard);
    }

    public static void UpdatePanLR(float v) =>
        MoveCamera(rig => rig.scrPanMod = v, yard => yard.scrPanMod = v);

    public static void UpdatePanUD(float v) =>
        MoveCamera(rig => rig.scrPanVMod = v, yard => yard.scrPanVMod = v);

    public static void UpdateRoll(float v) =>
        MoveCamera(rig => rig.scrRollMod = -v, yard => yard.scrRollMod = -v);

    public static void UpdateCamDistance(float v) =>
        MoveCamera(rig => rig.scrDistanceMod2 = v, yard => yard.scrDistanceMod2 = v);

    public static void UpdateCamHeight(float v) =>
        MoveCamera(rig => rig.scrHeightMod = v, yard => yard.scrHeightMod = v);

    public static void UpdateCamLR(float v) =>
        MoveCamera(rig => rig.scrLRMod = v, yard => yard.scrLRMod = v);

    public static void UpdateCamFov(float v) =>
        MoveCamera(rig => rig.scrFovMod = v, yard => yard.scrFovMod = v);

    /// <summary>Sets the focus distance; 0 focuses automatically on what is in the middle of the image.</summary>
    public static void UpdateFxFocus(float v)
    {
        PostEffects.AutoFocus = MathF.Abs(v) < 0.001f;
        PostEffects.FocusDistance = FocusOf(v);
    }

    /// <summary>
    /// Converts the slider's position, 0 to 1, to the focus distance in metres. The square gives finer steps at short
    /// distances.
    /// </summary>
    public static float FocusOf(float v) => 100 * v * MathF.Abs(v);

    /// <summary>
    /// Sets the depth of field: from a 50 mm lens at f/8 to a 135 mm lens at f/2.5, which blurs the background most.
    /// </summary>
    public void UpdateFxDoF(float v)
    {
        Depth = v;
        (PostEffects.DepthOfField, PostEffects.Aperture, PostEffects.FocalLength) = (
            v > 0.001f,
            8 - 5.5f * v,
            50 + 85 * v
        );
    }

    public static void UpdateFxBloom(float v) =>
        (PostEffects.Bloom, PostEffects.BloomThreshold, PostEffects.BloomIntensity) = (
            v > 0.001f,
            1 - 0.3f * v,
            3 * v
        );

    public static void UpdateFxBrightness(float v) => PostEffects.Brightness = v;

    public static void UpdateFxContrast(float v) => PostEffects.Contrast = v;

    public static void UpdateFxVibrance(float v) => PostEffects.Saturation = v;

    public static void UpdateFxVignette(float v) => PostEffects.Vignette = v > 0.01f ? 0.1f * v : 0;

    public static void UpdateFxSpeedBlur(float v) => PostEffects.RadialBlur = v > 0.001f ? v : 0;

    public static void UpdateFxFog(float v) =>
        (Sky.FogOn, Sky.FogDensity) = (v > 0.001f, MathF.Min(ThickestFog * v * v, 1));

    public void UpdateSunIntensity(float v) => Sky.SunColour = defaultSunColour * v;

    public void UpdateSunDirection(float v) => TurnSun(Sun with { X = v });

    public void UpdateSunHeight(float v) => TurnSun(Sun with { Y = v });

    void TurnSun(Vector2 to)
    {
        Sun = to;
        Sky.ToSun = Vector3.Transform(-Vector3.UnitZ, Angles.ToRotation(180 * to.Y, 180 * to.X, 0));
    }

    public void UpdateShadowDistance(float v) =>
        Renderer.ShadowDistance = defaultShadowDistance * (1 + 0.9f * v);

    public static void UpdateDirt(float v) => PlayerVehicle.Current.Living()?.Dirt.ForceDirt(v);

    public static void ToggleForceHeadlights(bool on) => Lamps.Living()?.ToggleLights(on, true);

    public static void ToggleHideDriver(bool hidden)
    {
        foreach (DriverFigure driver in GameObject.FindAll<DriverFigure>())
        foreach (MeshRenderer part in driver.Object.GetAllInChildren<MeshRenderer>())
            part.Enabled = !hidden;
    }

    public static void ToggleHideSkidSmoke(bool hidden)
    {
        if (GameObject.FindFirst<Skidmarks>() is { } marks)
            foreach (ParticleSystem cloud in marks.Object.GetAllInChildren<ParticleSystem>())
                cloud.Visible = !hidden;
    }

    public static void ToggleHideSkidMarks(bool hidden)
    {
        if (GameObject.FindFirst<Skidmarks>()?.Get<SkidMesh>() is { } marks)
            marks.Enabled = !hidden;
    }

    public static void ToggleHideExhaustSmoke(bool hidden)
    {
        foreach (ExhaustSmoke exhaust in GameObject.FindAll<ExhaustSmoke>())
        foreach (ParticleSystem cloud in exhaust.Clouds)
            cloud.Visible = !hidden;
    }
}
