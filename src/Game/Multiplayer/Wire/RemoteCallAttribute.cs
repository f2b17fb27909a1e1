namespace Vostrane.Game;

/// <summary>
/// Lets other players in the room call this method over the network, through the <see cref="NetworkView"/> of its object,
/// within the limits given here. A call beyond the limits is dropped and counts against its sender. Methods without this
/// attribute can't be called from outside.
/// </summary>
/// <param name="name">The call's name on the network, one of <see cref="Calls"/>.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>
    /// Who may send the call; by default only the player who created the object and the one whose game simulates it.
    /// </summary>
    public Callers By { get; init; }

    /// <summary>Index of the argument that holds the view id of another object involved in the call; -1 if there is none.</summary>
    public int About { get; init; } = -1;

    /// <summary>
    /// Greatest distance in metres between this object and the one that <see cref="About"/> names; 0 for any distance. If
    /// <see cref="About"/> is -1, the distance to the sender's vehicle counts, unless the sender created or simulates this
    /// object.
    /// </summary>
    public float Within { get; init; }

    /// <summary>
    /// Number of calls that one player may send in quick succession. <see cref="PerSecond"/> is the number that he may send
    /// each second on average.
    /// </summary>
    public float AtOnce { get; init; } = 30;
    public float PerSecond { get; init; } = 5;

    /// <summary>
    /// Whether the call takes its receiver much time, or pushes other players' chat messages out of sight. All newcomers
    /// together share one limit for such calls.
    /// </summary>
    public bool IsCostly
    {
        get => field || IsHeavy;
        init;
    }

    /// <summary>
    /// How much more of these costly calls all newcomers together may send each second than one player. Below 1, they may send
    /// less than he.
    /// </summary>
    public float NewcomersShare { get; init; } = 2;

    /// <summary>
    /// Whether the call takes a large part of a frame. Such calls wait for their turn, and only the latest one is run.
    /// </summary>
    public bool IsHeavy { get; init; }
}
