using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Engine model under the bonnet. It is shared by all vehicles with that kind of engine, and is only there while it can
/// be seen: without a bonnet, through a cut-out one, or from below when the vehicle lies on its side.
/// </summary>
public class EngineBay : Component
{
    /// <summary>Slowing of the pulleys: at full speed they would seem to stand still.</summary>
    const float Slowed = 0.2f;

    /// <summary>Radius of the crankshaft's pulley, and metres from one rib of the belt to the next, in the models.</summary>
    const float CrankRadius = 0.075f;
    const float RibPitch = 0.1f;

    /// <summary>Parts that turn with the crankshaft, and how much faster.</summary>
    static readonly (string Name, float Speed)[] turning =
    [
        ("Crank", 1),
        ("Alternator", 2.2f),
        ("Fan", 1.4f),
    ];

    /// <summary>A bonnet lies over the engine, unless it is off.</summary>
    [LevelValue]
    bool hasBonnet = true;

    VehicleInfo? vehicle;
    DefaultAttachmentData.EngineTypes kind;
    GameObject? engine;
    Loading? loading;
    MeshRenderer? belt;
    readonly List<(GameObject Part, float Speed)> wheels = [];

    /// <summary>Degrees that the crankshaft has turned.</summary>
    float turned;

    protected override void OnCreated() => vehicle = GetInParents<VehicleInfo>(true);

    /// <summary>Fits the model of another kind of engine.</summary>
    public void Fit(DefaultAttachmentData.EngineTypes fitted)
    {
        if (kind == fitted)
            return;
        (kind, loading) = (fitted, null);
        if (engine == null)
            return;
        GameObject.Destroy(engine);
        engine = null;
    }

    protected override void OnAfterFrame()
    {
        // The engine is known only once the build is applied.
        if (
            vehicle
            is not { visible: true, carUpgrader: { startDone: true, cDrivetrain: not null } }
        )
            return;
        bool shown = IsOpen || Object.Up.Y < 0.4f;
        if (shown && engine == null)
            Build();
        if (engine == null)
            return;
        if (engine!.Active != shown)
            engine.Active = shown;
        if (shown)
            Turn();
    }

    /// <summary>Whether nothing hides the engine from above.</summary>
    bool IsOpen
    {
        get
        {
            if (!hasBonnet || vehicle!.attachmentManager == null)
                return true;
            List<Attachment> bonnets = vehicle.attachmentManager!.SpawnedAttachments[
                (int)AttachmentCategories.Hoods
            ];
            foreach (Attachment bonnet in bonnets)
                if (!bonnet.detached && bonnet.Object.GetInChildren<EngineOpening>() == null)
                    return false;
            return true;
        }
    }

    void Build()
    {
        loading ??= Resources.LoadLater<GameObject>($"Engines/{kind}");
        if (loading.Result is not GameObject model)
            return;
        engine = model.Copy(Object);
        foreach (GameObject part in engine.Tree())
            part.Layer = Object.Layer;
        vehicle!.Paint.RepaintChildren(engine);
        belt = engine.Find("Belt").Living()?.Get<MeshRenderer>();
        wheels.Clear();
        foreach ((string name, float speed) in turning)
            if (engine.Find(name) is { } part)
                wheels.Add((part, speed));
        EngineFitting fitting = vehicle.carUpgrader!.EngineFitting;
        fitting.StockIntake = engine.Find("StockIntake");
        fitting.TurboModel = engine.Find("TurboModel");
        fitting.SuperchargerModel = engine.Find("SuperchargerModel");
        fitting.HandleInductionModels();
    }

    void Turn()
    {
        float step = vehicle!.drivetrain!.Engine.rpm * 6 * Slowed * Clock.Delta;
        if (step == 0)
            return;
        turned += step;
        foreach ((GameObject part, float speed) in wheels)
            part.LocalRotation = Angles.AngleAxis(turned * speed % 360, Vector3.UnitZ);
        if (belt != null)
            belt!.SetShape("Run", turned * Angles.ToRadians * CrankRadius / RibPitch % 1);
    }
}
