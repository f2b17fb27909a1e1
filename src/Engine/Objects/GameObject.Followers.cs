namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>
    /// Objects that game code has moved, if they or objects below them have physics bodies or colliders. Physics then moves
    /// these bodies and colliders along, and empties the list.
    /// </summary>
    internal static readonly List<GameObject> written = [];

    /// <summary>
    /// Counts how often an object has got another parent. Results of searches among parents are stored with this number, and
    /// are out of date once it has risen.
    /// </summary>
    internal static int moves;

    /// <summary>
    /// Whether the object is in <see cref="written"/>, the list of objects that game code has moved and whose bodies and
    /// colliders must still follow.
    /// </summary>
    internal bool isWritten;

    /// <summary>The number of bodies and colliders on and below this object.</summary>
    internal int followers;

    /// <summary>The number of physics bodies and colliders on this object itself, without its children.</summary>
    internal int ownFollowers;

    /// <summary>
    /// Physics bodies and colliders on and below this object, parents first. The list is filled when physics needs it, and
    /// dropped when a body or collider is added or removed.
    /// </summary>
    internal List<Component>? following;

    internal void AddFollower(int count)
    {
        ownFollowers += count;
        AddFollowers(count);
    }

    internal void AddFollowers(int count)
    {
        for (GameObject? o = this; o is not null; o = o.parent)
        {
            o.followers += count;
            o.following?.Clear();
        }
    }

    void TellFollowers()
    {
        if (followers == 0 || isWritten)
            return;
        isWritten = true;
        written.Add(this);
    }
}
