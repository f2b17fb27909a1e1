using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Creates vehicles from their model, the components that every vehicle has, their configuration file and their build.
/// </summary>
public static class VehicleFactory
{
    /// <summary>Whether a vehicle model has a body of its own; unfinished ones don't.</summary>
    public static bool HasBody(int model) =>
        Resources.FileOf($"Vehicles/{model}", ".glb") is not null;

    /// <summary>Returns the model whose body and parts a vehicle uses: its own, or model 0 if that is missing.</summary>
    public static int BodyOf(int model) => HasBody(model) ? model : 0;

    /// <summary>
    /// Path of the 3D model of a build's body, or of a named part for this body. Most parts fit all bodies of a vehicle
    /// model.
    /// </summary>
    public static string PathOf(VehiclePreset build, string part = "")
    {
        int body = BodyOf(build.modelId);
        int variant = build.auxValues[AuxIndex.Variant];
        while (variant > 0)
        {
            string path = $"Vehicles/{body}_{variant}{part}";
            if (Resources.FileOf(path, ".glb") is not null)
                return path;
            variant = part == "" ? 0 : BodyMeasures.Of(body, variant)?.Like ?? 0;
        }
        return $"Vehicles/{body}{part}";
    }

    /// <summary>Whether a part fits the body variant of a build. Load beds, for example, don't fit an estate.</summary>
    public static bool FitsBody(VehiclePreset build, AttachmentInfo part) =>
        part.bodies.Length == 0
        || part.bodies.Contains(build.auxValues[AuxIndex.Variant])
        || part.bentTo.Contains(build.auxValues[AuxIndex.Variant]);

    /// <summary>Whether a part fits the body of a build, and has a 3D model for it.</summary>
    public static bool HasPart(VehiclePreset build, AttachmentDataContainerNonSo part) =>
        FitsBody(build, part.attachmentInfo)
        && Resources.FileOf(PathOf(build, $"/{part.attachmentCategory}{part.attachmentId}"), ".glb")
            is not null;

    /// <summary>Creates a vehicle from a build, or a stock vehicle if none is given.</summary>
    public static GameObject Create(
        int model,
        Vector3 position,
        float heading = 0,
        VehiclePreset? build = null
    ) => Create(build ?? new VehiclePreset(model), position, heading).Object;

    /// <summary>
    /// Creates a vehicle from its build. It waits out of sight until wheels, axles and parts are fitted, and then stands with
    /// its middle above the given position; wait while <see cref="VehicleInfo.spawning"/> is true. The given action can set
    /// what the vehicle must know before its first frame, such as that it is a rival.
    /// </summary>
    public static VehicleInfo Create(
        VehiclePreset build,
        Vector3 position,
        float heading,
        Action<VehicleInfo>? prepare = null
    )
    {
        build.HandleNewParts();
        int body = BodyOf(build.modelId);
        if (body != build.modelId)
            Log.Warning($"Vehicles/{build.modelId}.glb is missing: another body stands in");
        GameObject root = Assemble(build, body);
        root.SetPose(position, Angles.ToRotation(0, heading, 0));
        VehicleInfo vehicle = root.Get<VehicleInfo>()!;
        vehicle.Take(build);
        vehicle.vehicleDataContainer = VehicleDataContainer.For(build.modelId);
        vehicle.vehicleStats = vehicle.vehicleDataContainer.vehicleStats;
        prepare?.Invoke(vehicle);
        root.Active = true;
        DrawingGroup look = root.Get<DrawingGroup>()!;
        look.CanWait = vehicle.NotMyCar();
        look.IsDriven = !GameStateManager.isMenu && !look.CanWait;
        // A rival close behind the player's vehicle would fill his picture.
        look.LeavesSightFree = vehicle.aiCar;
        root.Get<Setup>()!.LoadSetup();
        vehicle.StartSpawnWaiter(position);
        return vehicle;
    }

    /// <summary>Begins to load the 3D models of vehicles that will soon be created, on other threads.</summary>
    public static void ReadAhead(IEnumerable<VehiclePreset> builds)
    {
        foreach (VehiclePreset build in builds)
            ModelTemplates.ReadAhead(ModelsOf(build));
    }

    /// <summary>
    /// Whether a vehicle can be created without waiting for its 3D models. Always true when the game's clock runs in fixed
    /// steps, because the result must then not depend on the disk's speed.
    /// </summary>
    public static bool IsRead(VehiclePreset build) =>
        Clock.IsStepped || ModelTemplates.AreRead(ModelsOf(build));

    static IEnumerable<string> ModelsOf(VehiclePreset build) =>
        [DriverOf(build), PathOf(build), .. WheelCatalogue.ModelsOf(build), .. PartModelsOf(build)];

    /// <summary>Paths of the 3D models that must be loaded before a build's parts can be attached.</summary>
    internal static IEnumerable<string> PartModelsOf(VehiclePreset build)
    {
        string first = FirstBodyOf(build);
        bool isShared = false;
        foreach ((int category, int id) in build.WornParts)
        {
            var kind = (DefaultAttachmentData.AttachmentCategories)category;
            string path = PathOf(build, $"/{kind}{id}");
            yield return path;
            isShared |=
                path == $"{first}/{kind}{id}" && AttachmentManager.WheelBeside(kind) != null;
        }
        // A part that several bodies share is moved by the difference between their wheelbases. The first body must be loaded
        // too, because its wheelbase is needed for that.
        if (isShared && build.auxValues[AuxIndex.Variant] != 0)
            yield return first;
    }

    /// <summary>Path of a vehicle model's first body, from which its other bodies are derived.</summary>
    internal static string FirstBodyOf(VehiclePreset build) => $"Vehicles/{BodyOf(build.modelId)}";

    /// <summary>
    /// Path of the figure that drives a vehicle. There are four; each model keeps its own, so that vehicles side by side seldom
    /// have twins at the wheel.
    /// </summary>
    internal static string DriverOf(VehiclePreset build) => $"Vehicles/Driver{build.modelId % 4}";

    /// <summary>Creates all objects and components of a vehicle, still inactive.</summary>
    static GameObject Assemble(VehiclePreset build, int body)
    {
        GameObject root = LoadModel(build);
        (root.Layer, root.Tag) = (Layers.Vehicle, "Car");
        root.Add<RigidBody>().Continuous = true;
        root.Add<VariableCenterOfMass>();
        root.Add<DrawingGroup>();
        if (root.Find("SteeringWheel") is { } wheel)
            if (body == (int)DefaultAttachmentData.ReadableVehicleNames.Derp)
                CabinLevers.Replace(wheel);
            else
                wheel.Add<CabinWheel>();
        Axles axles = root.Add<Axles>();
        root.Add<ContavoManager>();
        root.Add<CarDynamics>();
        root.Add<Drivetrain>();
        root.Add<AerodynamicResistance>();
        root.Add<VehicleInfo>();
        root.Add<CarDamage>();
        root.Add<RollsOver>();
        root.Add<ExhaustSmoke>();
        // The sound is enabled later, once it is known whose vehicle this is.
        root.Add<SoundController>().Enabled = false;
        root.Add<CarUpgrader>();
        root.Add<WheelManager>();
        root.Add<MobileCarController>();
        if (body == (int)DefaultAttachmentData.ReadableVehicleNames.Derp)
            MakeAmphibious(root);
        if (build.modelId == (int)DefaultAttachmentData.ReadableVehicleNames.Edge)
            root.Get<Drivetrain>()!.Gearbox.UseBelt();
        root.Add<ForceFeedback>();
        Setup setup = root.Add<Setup>();
        string text = Setup.FileOf(build.modelId);
        setup.filePath = Path.Combine(Resources.Folder, text + ".txt");
        setup.setupTextAsset = Resources.Load<TextAsset>(text);
        root.Get<CarDynamics>()!.MarkCenterOfMass(root.Find("COM") ?? new GameObject("COM", root));
        axles.frontAxle = AddAxle(root, "F");
        axles.rearAxle = AddAxle(root, "R");
        if (root.Find("WheelML") != null)
            axles.otherAxles = [AddAxle(root, "M")];
        new GameObject("DashBoard", root).Add<DashBoard>();
        AddSuspension(root, build.modelId, axles);
        (
            root.Find("VisualAttachments") ?? new GameObject("VisualAttachments", root)
        ).Add<AttachmentManager>();
        // Position of the engine, where smoke and fire appear.
        new GameObject("Engine", root)
        {
            LocalPosition = root.Find("AirIntake") is { } intake
                ? intake.LocalPosition
                : new Vector3(0, 0.9f, 1.5f),
        };
        AddWinchMounts(root);
        AddLamps(root);
        SeatDriver(root, DriverOf(build));
        GameObject tag = root.Find("NameTag") ?? new GameObject("NameTag", root);
        tag.Add<LookAtCameraNametag>();
        new GameObject("NameTagText", tag).Add<WorldText>().OnPlate = true;
        PlaceCamera(root);
        return root;
    }

    /// <summary>Adds mounts for a winch in front and behind; bumpers and beds may bring mounts of their own.</summary>
    static void AddWinchMounts(GameObject root)
    {
        Add("WinchMount", "FrontWinch", root);
        Add("HitchRear", "RearWinch", root.Find("VisualAttachments/RearAttachments"));

        void Add(string place, string name, GameObject? holder)
        {
            if (root.Find(place) is not { } at || holder == null)
                return;
            GameObject mount = new(name, holder) { Layer = root.Layer };
            mount.SetPose(at.TransformPoint(Winch.RopeExit), at.Rotation);
            WinchRef fitted = mount.Add<WinchRef>();
            (fitted.ModelPos, fitted.hangsLow) = (at, holder != root);
        }
    }

    /// <summary>Makes a vehicle amphibious: it steers by braking the wheels of one side, and swims.</summary>
    static void MakeAmphibious(GameObject root)
    {
        root.Get<MobileCarController>()!.SteerByTracks(true);
        root.Get<Drivetrain>()!.floatable = true;
        CloseGap(root, "WheelFL", "WheelRL");
        CloseGap(root, "WheelFR", "WheelRR");
    }

    /// <summary>
    /// Fills the gap between the two wheels on one side of an amphibious vehicle, which slides sideways when it turns. A post
    /// that got in there would hold it for good.
    /// </summary>
    static void CloseGap(GameObject root, string front, string rear)
    {
        if (root.Find(front) is not { } ahead || root.Find(rear) is not { } behind)
            return;
        Vector3 middle = (ahead.LocalPosition + behind.LocalPosition) / 2;
        GameObject holder = new("WheelGap", root)
        {
            Layer = Layers.Vehicle,
            LocalPosition = middle + new Vector3(0, 0.45f, 0),
        };
        BoxCollider solid = holder.Add<BoxCollider>();
        solid.Size = new Vector3(0.56f, 0.8f, ahead.LocalPosition.Z - behind.LocalPosition.Z - 1);
        solid.Material = SharedMaterials.Skidplate;
    }

    /// <summary>Places the driver behind the steering wheel, with his eyes at the height of the driver's camera.</summary>
    static void SeatDriver(GameObject root, string driver)
    {
        if (
            root.Find("Fixed_Camera_Driver_View") is not { } eyes
            || root.Find("SteeringWheel") is not { } wheel
            || Resources.Load<GameObject>(driver) is not { } template
        )
            return;
        GameObject rig = new("Driver Rig", root)
        {
            LocalPosition = eyes.LocalPosition with
            {
                Y = eyes.LocalPosition.Y - 0.68f,
                // The driver sits so that his arms just reach the steering wheel.
                Z = wheel.LocalPosition.Z - 0.45f,
            },
        };
        GameObject figure = template.Copy(rig);
        figure.Name = "Driver Figure";
        figure.Add<DriverFigure>();
        foreach (MeshRenderer part in rig.GetAllInChildren<MeshRenderer>(true))
            part.Object.Layer = root.Layer;
        root.Get<VehicleInfo>()!.hasDriver = true;
    }

    /// <summary>
    /// Adds the vehicle's lights: one spot light for all headlights, a lens flare at each, and a glow behind the vehicle.
    /// </summary>
    static void AddLamps(GameObject root)
    {
        GameObject holder = new("Lamps", root) { Layer = root.Layer };
        holder.Add<HeadlightController>();
        GameObject? left = root.Find("HeadlightLeft");
        GameObject? right = root.Find("HeadlightRight");
        Vector3 front =
            left == null || right == null
                ? new Vector3(0, 0.9f, 2)
                : (left!.LocalPosition + right!.LocalPosition) / 2;
        Light beam = new GameObject("Beam", holder)
        {
            LocalPosition = front + new Vector3(0, 0.15f, 0.1f),
            LocalEulerAngles = new Vector3(1.5f, 0, 0),
        }.Add<Light>();
        (beam.Type, beam.Enabled) = (Light.Kind.Spot, false);
        foreach (GameObject? lamp in (GameObject?[])[left, right])
            if (lamp != null)
            {
                // Place the flare in front of the lamp's glass, which would hide it.
                Flare flare = new GameObject(HeadlightController.Headlamp, lamp)
                {
                    Layer = root.Layer,
                    LocalPosition = new Vector3(0, 0, 0.14f),
                }.Add<Flare>();
                (flare.Size, flare.Enabled) = (0.65f, false);
            }
        Vector3 rear = root.Find("PlateRear") is { } plate
            ? plate.LocalPosition
            : new Vector3(0, 0.6f, -2);
        Light glow = new GameObject("Glow", holder)
        {
            LocalPosition = rear + new Vector3(0, 0.35f, -0.3f),
            LocalEulerAngles = new Vector3(70, 180, 0),
        }.Add<Light>();
        (glow.Type, glow.Angle, glow.Range, glow.Enabled) = (Light.Kind.Spot, 172, 8, false);
        root.Add<BrakeLights>().glow = glow;
    }

    /// <summary>Places the chase view so far back and so high that the whole vehicle fits into it.</summary>
    static void PlaceCamera(GameObject root)
    {
        Bounds size = Bounds.Empty;
        foreach (MeshRenderer part in root.GetAllInChildren<MeshRenderer>(true))
            size.Include(part.LocalBounds.Transformed(part.Object.ToWorld));
        if (size.IsEmpty)
            size = new Bounds(new Vector3(-0.9f, 0, -2), new Vector3(0.9f, 1.8f, 2));
        float distance = size.Size.Z * 0.85f + 4.3f;
        // Height in metres, relative to the camera's own, of the point that the chase camera looks at. With this value the
        // horizon is at two fifths of the image's height.
        float pitch = -0.06f * distance;
        root.Get<CarDynamics>()!.PlaceCamera(distance, size.Size.Y * 0.75f + 0.95f, pitch);
    }

    /// <summary>Loads the 3D model's objects below an inactive root object.</summary>
    static GameObject LoadModel(VehiclePreset build)
    {
        string name = ((DefaultAttachmentData.ReadableVehicleNames)build.modelId).ToString();
        GameObject root = new(name, null, false);
        // Fails if the model is missing: a box without wheels couldn't be driven.
        GameObject copy = (
            Resources.Load<GameObject>(PathOf(build))
            ?? throw new InvalidDataException($"{PathOf(build)} is missing or damaged")
        ).Copy(root);
        foreach (GameObject part in copy.Children.ToArray())
            part.SetParent(root, false);
        GameObject.Destroy(copy);
        foreach (GameObject part in root.Tree())
            part.Layer = Layers.Vehicle;
        return root;
    }

    static Axle AddAxle(GameObject root, string place) =>
        new()
        {
            leftWheel = AddWheel(root, $"Wheel{place}L", true),
            rightWheel = AddWheel(root, $"Wheel{place}R", false),
        };

    static Wheel? AddWheel(GameObject root, string name, bool left)
    {
        if (root.Find(name) is not { } at)
            return null;
        Wheel wheel = at.Add<Wheel>();
        wheel.PutOn(left, at.Find("Model") ?? new GameObject("Model", at) { Layer = at.Layer });
        return wheel;
    }

    /// <summary>Adds the axles between the wheels, at the height of their centres at rest.</summary>
    static void AddSuspension(GameObject root, int model, Axles axles)
    {
        GameObject holder = new("Suspension", root) { Layer = root.Layer };
        Hold("Front", axles.frontAxle);
        Hold("Rear", axles.rearAxle);
        SuspensionManager manager = holder.Add<SuspensionManager>();
        manager.DropChassis = new GameObject("DropChassis", holder, false) { Layer = root.Layer };
        SuspensionTypes stock = DefaultAttachmentData.DefaultFrontSuspension[model];
        SuspensionTypes stockRear = DefaultAttachmentData.DefaultRearSuspension[model];
        foreach (SuspensionTypes type in Enum.GetValues<SuspensionTypes>())
            if (type != stock && type != stockRear)
                (
                    manager.liftOffsets[(int)type],
                    manager.widthOffsets[(int)type],
                    manager.stretchOffsets[(int)type]
                ) = SuspensionSizes.Change(stock, type);

        void Hold(string name, Axle axle)
        {
            Vector3 centre =
                axle.leftWheel == null ? default : axle.leftWheel!.Object.LocalPosition;
            new GameObject(name, holder)
            {
                Layer = root.Layer,
                LocalPosition = centre with { X = 0 },
            };
        }
    }
}
