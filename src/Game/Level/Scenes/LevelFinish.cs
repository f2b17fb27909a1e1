namespace Vostrane.Game;

/// <summary>
/// Finish of a level made by a player: an arch. When the player's vehicle drives through it, the game shows the time since it
/// set off.
/// </summary>
public sealed class LevelFinish : Component
{
    public const string Tag = "finishCol";

    /// <summary>Speed in metres a second from which the vehicle counts as having set off.</summary>
    const float Moving = 1;

    /// <summary>Game time when the vehicle set off; -1 before.</summary>
    double leftAt = -1;
    bool isReached;

    public static void Add(LevelVolume zone)
    {
        Vector3 foot = zone.Position - new Vector3(0, zone.Size.Y, 0);
        GameObject made = new("Finish", null, false)
        {
            Tag = Tag,
            Layer = Layers.IgnoreRays,
            Position = foot,
            EulerAngles = new Vector3(0, zone.Heading, 0),
        };
        BoxCollider room = made.Add<BoxCollider>();
        room.IsTrigger = true;
        (room.Centre, room.Size) = (new Vector3(0, zone.Size.Y / 2, 0), zone.Size);
        made.Add<LevelFinish>();
        ModelTemplates.LoadOrStandIn("Props/ArchFinish").Copy(made);
        made.Active = true;
    }

    protected override void OnEnabled() => PlayerVehicle.Restarted += BeginAnew;

    protected override void OnDisabled() => PlayerVehicle.Restarted -= BeginAnew;

    void BeginAnew(float metres) => (leftAt, isReached) = (-1, false);

    protected override void OnFrame()
    {
        // Without a vehicle, as in the level editor, no driving time is measured.
        if (leftAt >= 0 || PlayerVehicle.Current is not { myBody: { } body } vehicle)
            return;
        vehicle.Object.GetOrAdd<ColScr>();
        if (Camera.Main is { } camera)
            camera.Object.GetOrAdd<LvlScript>().thisLevelNum = LevelList.Current.Number;
        if (new Vector2(body.Velocity.X, body.Velocity.Z).Length() > Moving)
            leftAt = Clock.Time;
    }

    /// <summary>Shows the driving time when the player's vehicle reaches the finish, once per drive.</summary>
    public void Reach()
    {
        if (isReached || leftAt < 0)
            return;
        isReached = true;
        TimeSpan time = TimeSpan.FromSeconds(Clock.Time - leftAt);
        Notices.Current?.TellInPassing(Labels.T("LevelFinished", $"{time:m\\:ss\\.f}"));
        CameraFlashes.Cheer();
    }
}
