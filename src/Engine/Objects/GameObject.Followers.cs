namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>Objects whose pose game code wrote, with bodies or colliders on or below them. Physics takes them over and empties the list.</summary>
    internal static readonly List<GameObject> written = [];

    /// <summary>Grows whenever an object gets another parent, so that cached look-ups of parents are renewed.</summary>
    internal static int moves;

    /// <summary>Set while the object is in that list.</summary>
    internal bool isWritten;

    /// <summary>The number of bodies and colliders on and below this object.</summary>
    internal int followers;

    /// <summary>Bodies and colliders on this object itself.</summary>
    internal int ownFollowers;

    /// <summary>
    /// Bodies and colliders on and below this object, parents first. Physics fills the list when it needs it; it is
    /// dropped when one is added or removed.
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
