namespace Vostrane.Game;

/// <summary>Zone in which no vehicle may be pulled by a winch. It matters only in multiplayer rooms.</summary>
public sealed class NoWinchingZone : Component
{
    /// <summary>Size of the zone's box in metres. The object's position is the middle of the box.</summary>
    public Vector3 Size = new(10);

    VehicleInfo? inside;

    public static void Add(LevelVolume zone)
    {
        GameObject made = new("NoWinchingZone")
        {
            Position = zone.Position - new Vector3(0, zone.Size.Y / 2, 0),
            EulerAngles = new Vector3(0, zone.Heading, 0),
        };
        made.Add<NoWinchingZone>().Size = zone.Size;
    }

    protected override void OnFirstFrame() => Object.Active = MultiplayerManager.InRoom;

    bool Contains(Vector3 point)
    {
        Vector3 from = Vector3.Abs(Object.InverseTransformPoint(point));
        return from.X <= Size.X / 2 && from.Y <= Size.Y / 2 && from.Z <= Size.Z / 2;
    }

    /// <summary>Whether a point lies in any zone of the level.</summary>
    public static bool Covers(Vector3 point) =>
        GameObject.FindAll<NoWinchingZone>().Exists(zone => zone.Contains(point));

    protected override void OnPhysicsStep()
    {
        VehicleInfo? player = MultiplayerManager.instance.registeredSender.Living();
        VehicleInfo? now = player != null && Contains(player!.Position) ? player : null;
        if (now == inside)
            return;
        if (inside != null)
            inside!.inNoWinchZone = false;
        if (now != null)
            now!.inNoWinchZone = true;
        inside = now;
    }
}
