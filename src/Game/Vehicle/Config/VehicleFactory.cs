namespace Vostrane.Game;

/// <summary>Puts a vehicle together from its model, the components that every vehicle has, and its set-up text.</summary>
public static class VehicleFactory
{
    /// <summary>A vehicle that stands ready on its wheels, its middle above a place on the ground.</summary>
    public static GameObject Create(
        int model,
        Vector3 position,
        float heading = 0,
        VehiclePreset? build = null
    )
    {
        GameObject root = Assemble(model);
        root.SetPose(position, Angles.ToRotation(0, heading, 0));
        VehicleInfo vehicle = root.Get<VehicleInfo>()!;
        vehicle.vehiclePreset = build;
        root.Active = true;
        root.Get<Setup>()!.LoadSetup();
        root.Get<CarUpgrader>()!.Apply();
        return root;
    }

    /// <summary>All objects and components, not yet living.</summary>
    static GameObject Assemble(int model)
    {
        GameObject root = LoadModel(model);
        root.Layer = Layers.Vehicle;
        root.Add<RigidBody>().Continuous = true;
        root.Add<VariableCenterOfMass>();
        root.Add<DrawingGroup>();
        Axles axles = root.Add<Axles>();
        root.Add<ContavoManager>();
        root.Add<CarDynamics>();
        root.Add<Drivetrain>();
        root.Add<AerodynamicResistance>();
        root.Add<VehicleInfo>();
        root.Add<CarDamage>();
        root.Add<CarUpgrader>();
        root.Add<MobileCarController>();
        Setup setup = root.Add<Setup>();
        setup.filePath = $"Vehicles/Setups/{model}.txt";
        setup.usePersistentDataPath = true;
        setup.setupTextAsset = Resources.Load<TextAsset>($"Vehicles/Setups/{model}");
        root.Get<CarDynamics>()!.centerOfMass = root.Find("COM") ?? new GameObject("COM", root);
        axles.frontAxle = AddAxle(root, "F");
        axles.rearAxle = AddAxle(root, "R");
        if (root.Find("WheelML") != null)
            axles.otherAxles = [AddAxle(root, "M")];
        PlaceCamera(root);
        return root;
    }

    /// <summary>Lets the chase view stand so far back and so high that the whole vehicle fits into it.</summary>
    static void PlaceCamera(GameObject root)
    {
        Bounds size = Bounds.Empty;
        foreach (MeshRenderer part in root.GetAllInChildren<MeshRenderer>(true))
            size.Include(part.LocalBounds.Transformed(part.Object.ToWorld));
        if (size.IsEmpty)
            size = new Bounds(new Vector3(-0.9f, 0, -2), new Vector3(0.9f, 1.8f, 2));
        CarDynamics dynamics = root.Get<CarDynamics>()!;
        dynamics.camDistance = size.Size.Z * 0.75f + 2.6f;
        dynamics.camHeight = size.Size.Y * 0.75f + 1.1f;
        // The look-at point lies this much below the camera's height: a little above the vehicle's middle.
        dynamics.camPitch = size.Size.Y * 0.6f - dynamics.camHeight;
    }

    /// <summary>The model's objects below a root that is switched off.</summary>
    static GameObject LoadModel(int model)
    {
        GameObject root = new($"Vehicle{model}", null, false);
        if (Resources.Load<GameObject>($"Vehicles/{model}") is { } template)
        {
            GameObject copy = template.Copy(root);
            foreach (GameObject part in copy.Children.ToArray())
                part.SetParent(root, false);
            GameObject.Destroy(copy);
            foreach (GameObject part in root.Tree())
                part.Layer = Layers.Vehicle;
            return root;
        }
        // A plain body, so that everything drives before it has its looks.
        BoxCollider body = new GameObject("Body", root)
        {
            Layer = Layers.Vehicle,
        }.Add<BoxCollider>();
        (body.Centre, body.Size) = (new Vector3(0, 0.9f, 0), new Vector3(1.5f, 0.7f, 3.6f));
        new GameObject("COM", root) { LocalPosition = new Vector3(0, 0.6f, 0) };
        foreach (
            (string name, float x, float z) in (ReadOnlySpan<(string, float, float)>)
                [
                    ("WheelFL", -0.75f, 1.25f),
                    ("WheelFR", 0.75f, 1.25f),
                    ("WheelRL", -0.75f, -1.25f),
                    ("WheelRR", 0.75f, -1.25f),
                ]
        )
            new GameObject(name, root) { LocalPosition = new Vector3(x, 0.35f, z) };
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
        at.Layer = Layers.Vehicle;
        Wheel wheel = at.Add<Wheel>();
        wheel.isLeft = left;
        wheel.model = at.Find("Model") ?? new GameObject("Model", at);
        return wheel;
    }
}
