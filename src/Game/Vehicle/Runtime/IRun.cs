namespace Vostrane.Game;

/// <summary>
/// The current mission as the player's vehicle sees it: what kind of mission it is, where its route leads, and the player's
/// hit points, which damage reduces.
/// </summary>
public interface IRun
{
    /// <summary>True if a mission is running or about to start.</summary>
    bool IsChosen { get; }

    /// <summary>True for a crawling mission over rocks, where the body touches the ground all the time.</summary>
    bool IsCrawl { get; }

    bool IsDerby { get; }

    /// <summary>
    /// Changes the hit points of the player's vehicle by an amount, which is negative for damage. <c>hitter</c> is the vehicle
    /// that did the damage, or null if it was a wall or anything else.
    /// </summary>
    void modHp(float dmg, VehicleInfo? hitter = null);

    /// <summary>
    /// The next point on the running mission's route, seen from the given position; null if no mission with a route is
    /// running.
    /// </summary>
    Vector3? WayFrom(Vector3 place);

    /// <summary>
    /// Where a vehicle that has left the running mission's route, or missed a checkpoint, is put back on its wheels, so that a
    /// missed bend costs seconds and not the race. Null if it is on its way.
    /// </summary>
    Vector3? WayBack { get; }

    /// <summary>
    /// Places on the running mission's route from shortly behind the vehicle on back, the nearest first. Empty if no mission with a
    /// route is running.
    /// </summary>
    IEnumerable<Vector3> WayBehind { get; }

    /// <summary>Whether a place lies beside the running mission's route or too far ahead on it.</summary>
    bool IsAstray(Vector3 place);

    /// <summary>Whether the vehicle may be put back on its wheels at this place. In a derby, it must stay inside the arena.</summary>
    bool MayStandAt(Vector3 place);

    /// <summary>
    /// Speed in metres a second with which a vehicle that is put back at this place on the route drives on; 0 if it stands
    /// there.
    /// </summary>
    float SpeedAt(Vector3 place);
}
