namespace Vostrane.Game;

/// <summary>The controller of a level, on the object tagged "CarCol": its surfaces, vehicles and selected vehicle.</summary>
[Order(-1500)]
public partial class StartGame : Component
{
    /// <summary>One entry for each kind of ground; each vehicle copies them.</summary>
    public MyPhysicMaterial[] physicMaterials = [];

    /// <summary>What ground without a material counts as.</summary>
    public PhysicsMaterial? AsphaltMaterial;

    /// <summary>Tyre width in metres to grip.</summary>
    public Curve widthCurve = Curve.Through(
        (0.12f, 0.9f),
        (0.2f, 0.97f),
        (0.27f, 1),
        (0.35f, 1.04f),
        (0.6f, 1.1f)
    );
    public FrictionPreset tarmacDryFriction = null!;
    public FrictionPreset grassFriction = null!;
    public FrictionPreset sandFriction = null!;
    public FrictionPreset gravelFriction = null!;
    public FrictionPreset iceFriction = null!;
    public FrictionPreset mudFriction = null!;
    public FrictionPreset snowFriction = null!;
    public FrictionPreset rockFriction = null!;

    // What hangs in the air behind a sliding or spinning tyre, by surface.
    public Color grassSkidSmokeColor = new(0.373f, 0.333f, 0.208f, 0.471f);
    public Color rockSkidSmokeColor = new(0.373f, 0.333f, 0.208f, 0.235f);
    public Color sandSkidSmokeColor = new(0.737f, 0.62f, 0.373f, 0.784f);
    public Color snowSkidSmokeColor = new(1, 1, 1, 0.45f);
    public Color mudSkidSmokeColor = new(0.392f, 0.263f, 0.188f, 0.784f);
    public Color asphaltSkidSmokeColor = new(1, 1, 1, 0.35f);

    /// <summary>The player's start place: the controller's own, or in a room that of his slot.</summary>
    public GameObject myPosSlot = null!;

    public GameObject? selectedCar;

    /// <summary>Suspension builds that vehicles of the level hand on to each other.</summary>
    public List<SuspensionPrebuilt> sharedPrebuiltSuspensions = [];
    public VehicleInfo? selectedVehicleInfo;
    public CarController? selectedMobileCarController;
    public CarUpgrader? carUpgrader;
    public CarDamage? carDamage;

    // Shown on the driving screen.
    public float currentRpm;
    public float currentMaxRpm;
    public int speed;
    public string gear = "";

    /// <summary>Spreads the thinking of rivals over frames.</summary>
    public int currentFrameOffset;

    /// <summary>Layers of the ground.</summary>
    public uint terrainMask = 1u << Layers.Terrain | 1u << Layers.Default;

    protected override void OnCreated()
    {
        myPosSlot = Object;
        StandAtEditorsMark();
        tarmacDryFriction = FrictionPresets.Get("tarmac");
        grassFriction = FrictionPresets.Get("grass");
        sandFriction = FrictionPresets.Get("sand");
        gravelFriction = FrictionPresets.Get("gravel");
        iceFriction = FrictionPresets.Get("ice");
        mudFriction = FrictionPresets.Get("mud");
        snowFriction = FrictionPresets.Get("snow");
        rockFriction = FrictionPresets.Get("rock");
        if (physicMaterials.Length == 0)
            physicMaterials = GroundKinds.Table();
        AsphaltMaterial ??= GroundKinds.Material(CarDynamics.SurfaceType.track);
    }
}
