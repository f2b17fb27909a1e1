using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Engine model under the bonnet, shared by all vehicles with the same kind of engine. It only exists while it can be seen:
/// without a bonnet, through a hole in the bonnet, or from below when the vehicle lies on its side.
/// </summary>
public class EngineBay : Component
{
    /// <summary>Factor that slows the pulleys down: at full speed they would seem to stand still.</summary>
    const float Slowed = 0.2f;

    /// <summary>Radius of the crankshaft's pulley, and distance between two ribs of its belt, in metres.</summary>
    const float CrankRadius = 0.075f;
    const float RibPitch = 0.1f;

    /// <summary>Names of the parts that turn with the crankshaft, and their speed relative to it.</summary>
    static readonly (string Name, float Speed)[] turning =
    [
        ("Crank", 1),
        ("Alternator", 2.2f),
        ("Fan", 1.4f),
    ];

    /// <summary>Whether the model has a bonnet over the engine.</summary>
    [LevelValue]
    bool hasBonnet = true;

    VehicleInfo? vehicle;
    DefaultAttachmentData.EngineTypes kind;
    GameObject? engine;
    Loading? loading;
    MeshRenderer? belt;
    readonly List<(GameObject Part, float Speed)> wheels = [];

    /// <summary>Angle in degrees by which the crankshaft has turned.</summary>
    float turned;

    protected override void OnCreated() => vehicle = GetInParents<VehicleInfo>(true);

    /// <summary>
    /// Sets the kind of engine to show. The model of another kind is removed, and the new one is loaded when it can be seen.
    /// </summary>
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
        // The engine's model is only built after the vehicle's build has been applied, because the kind of engine isn't known
        // before.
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
