namespace Vostrane.Game;

/// <summary>
/// Lets the other players of a room run this method here, through the network view of its object, within the limits told here.
/// A call beyond them is dropped and counts against its sender. Nothing else can be reached from outside.
/// </summary>
/// <param name="name">The call's name on the network, one of <see cref="Calls"/>.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>The players who may send the call; by default the one who made or simulates the object.</summary>
    public Callers By { get; init; }

    /// <summary>The index of the value that is the view id of another object which the call is about; -1 for none.</summary>
    public int About { get; init; } = -1;

    /// <summary>
    /// Metres between this object and the other one that the call is about, or else the vehicle of a sender who doesn't own this
    /// object. 0 for any distance.
    /// </summary>
    public float Within { get; init; }

    /// <summary>Calls that one player may send at once, and each second in the long run.</summary>
    public float AtOnce { get; init; } = 30;
    public float PerSecond { get; init; } = 5;

    /// <summary>The call costs its receiver time or takes the place of what others have said: newcomers share its limits.</summary>
    public bool IsCostly
    {
        get => field || IsHeavy;
        init;
    }

    /// <summary>The call takes a good part of a frame: it waits for its turn, and only the latest one counts.</summary>
    public bool IsHeavy { get; init; }
}
