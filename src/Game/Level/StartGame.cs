namespace Vostrane.Game;

/// <summary>
/// Starts a level: sets the start point, day or night, and the vehicle. The component's object has the tag "CarCol", by which
/// other code finds it.
/// </summary>
[Order(-1500)]
public partial class StartGame : Component
{
    /// <summary>The StartGame component of the running level.</summary>
    public static StartGame? Current
    {
        get => field.Living();
        private set;
    }

    protected override void OnCreated()
    {
        Current = this;
        StandAtEditorsMark();
        PlayerVehicle.EnterLevel(Object);
        CarController.CountAnew();
        MixerStates.Active = MixerStates.Exterior;
        Object.GetOrAdd<Quality>();
        Object.GetOrAdd<VehicleSpawner>();
        Object.GetOrAdd<DevelopmentKeys>();
    }

    /// <summary>
    /// In a level made by a player, moves the start position to the object named PlayerStart, if the level has one.
    /// </summary>
    void StandAtEditorsMark()
    {
        if (!Object.Scene.Name.Contains("LE_"))
            return;
        foreach (GameObject root in Object.Scene.Roots)
        foreach (GameObject o in root.Tree())
            if (o.Name.Contains("PlayerStart"))
                Object.SetPose(o.Position, o.Rotation);
    }

    protected override void OnFirstFrame()
    {
        Clock.TimeScale = 1;
        bool menu = Object.Scene.BuildIndex == LevelList.Menu;
        if (!menu && BeginsByNight)
            MakeNight();
        if (!menu)
        {
            VehiclePreset build = VehicleSpawner.ChooseBuild();
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.LoadedMap,
                $"loadedLvl {Object.Scene.Name} on vehicle {build.modelId} {VehicleNames.Of(build)}"
            );
            Get<VehicleSpawner>()!.SelectVehicleByPreset(build);
        }
        Quality quality = Get<Quality>()!;
        quality.Apply(-1, -1, -1);
        quality.SetFps();
    }

    /// <summary>
    /// Whether the next level starts at night. In a room that is the room's choice, the same for everybody.
    /// </summary>
    public static bool BeginsByNight =>
        MultiplayerManager.InRoom ? MultiplayerManager.instance.loadedNight : Session.Current.night;
}
