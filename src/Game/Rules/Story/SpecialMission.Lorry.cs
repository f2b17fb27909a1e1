using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A lorry that drives ahead of the player on the mission's route. The mission's end drives along with it, so that he wins by
/// catching it.
/// </summary>
public sealed partial class SpecialMission
{
    /// <summary>Metres that the lorry is ahead at the start; 0 if the mission has none.</summary>
    int lorryLead;

    /// <summary>Model of the lorry's vehicle.</summary>
    const int LorryModel = 3;

    /// <summary>Level of its engine.</summary>
    const int LorryEngine = 4;

    /// <summary>The lorry's load, with its place on the vehicle and its size.</summary>
    const string Load = "Props/LostEngine";
    static readonly Vector3 onBed = new(0, 1.2f, -1.2f);
    const float LoadSize = 0.9f;

    /// <summary>Metres from the lorry's middle within which the player has caught it.</summary>
    const float Caught = 7;

    /// <summary>
    /// Things that fall off the lorry on its way, and where they leave it. They are light enough to be knocked aside.
    /// </summary>
    static readonly string[] loose = ["Props/Crate", "Props/TyreLoose", "Props/BarrelBlue"];
    static readonly Vector3 tailgate = new(0.6f, 1.4f, -3.9f);

    /// <summary>Seconds between two of them, and metres from the player within which he sees them fall.</summary>
    const double BetweenLosses = 2;
    const float Seen = 110;

    readonly List<GameObject> lost = [];
    double nextLoss;

    GameObject? lorry;
    Routine? sending;

    /// <summary>The mission's end as the level has it; the lorry takes it along.</summary>
    Vector3 endOfRoute;

    internal override float ToObjective =>
        lorry != null ? Vector3.Distance(lorry!.Position, tPlayer!.Position) : base.ToObjective;

    private protected override void ToggleAdditionals(bool state)
    {
        base.ToggleAdditionals(state);
        BeginSearch();
        RenewTrailer(state);
        if (lorryLead == 0)
            return;
        StopRoutine(sending);
        lost.ForEach(GameObject.Destroy);
        lost.Clear();
        if (lorry != null)
        {
            GameObject.Destroy(lorry);
            MissionEndPoint!.Position = endOfRoute;
            lorry = null;
        }
        if (state)
            sending = StartRoutine(SendLorry());
    }

    IEnumerator SendLorry()
    {
        VehiclePreset build = new(LorryModel);
        // Strong enough to stay ahead of quick trucks for a while.
        build.Upgrade(0, LorryEngine);
        AttachmentManager.FitTo(build, ["-Beds0", "Beds1"]);
        VehicleFactory.ReadAhead([build]);
        while (!VehicleFactory.IsRead(build))
            yield return null;
        Vector3 place = Way.At(lorryLead);
        lorry = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            build,
            place + 0.3f * Vector3.UnitY,
            Angles.LookRotation((Way.At(lorryLead + 8) - place) with { Y = 0 }, Vector3.UnitY),
            false
        );
        if (lorry == null)
            yield break;
        VehicleSpawner.Current.Forget(lorry!);
        LorryDriver.Take(lorry!, this, lorryLead);
        GameObject load = ModelTemplates.LoadOrStandIn(Load).Copy(lorry);
        GameObject.DestroyNow(load.Get<RigidBody>());
        foreach (Collider part in load.GetAllInChildren<Collider>())
            GameObject.DestroyNow(part);
        (load.LocalPosition, load.LocalScale) = (onBed, new Vector3(LoadSize));
        endOfRoute = MissionEndPoint!.Position;
        MissionEndPoint.Radius = Caught / MissionEndPoint.Object.WorldScale.X;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Search();
        PointAhead();
        if (lorry == null)
            return;
        MissionEndPoint!.Position = lorry!.Position;
        ShowMesh(MissionEndPoint, false);
        if (ObjectiveMarker != null)
            ObjectiveMarker!.Position = lorry.Position;
        if (IsUnderWay && Clock.Time > nextLoss && ToObjective < Seen)
            LoseSomething(lorry!);
    }

    void LoseSomething(GameObject from)
    {
        nextLoss = Clock.Time + BetweenLosses;
        Vector3 velocity = from.Get<RigidBody>()!.Velocity;
        // Nothing falls off while it stands or crawls.
        if (velocity.Length() < 6)
            return;
        float side = lost.Count % 2 == 0 ? 1 : -1;
        GameObject thing = ModelTemplates
            .LoadOrStandIn(loose[lost.Count % loose.Length])
            .Copy(from.TransformPoint(tailgate with { X = side * tailgate.X }), from.Rotation);
        thing.Get<RigidBody>()!.Velocity = 0.7f * velocity + 1.5f * Vector3.UnitY;
        lost.Add(thing);
    }
}
