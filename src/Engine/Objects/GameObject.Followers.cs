namespace Vostrane.Engine;

public sealed partial class GameObject
{
    /// <summary>Objects whose pose game code wrote, with bodies or colliders on or below them. Physics takes them over and empties the list.</summary>
    internal static readonly List<GameObject> written = [];

    /// <summary>Grows whenever some object gets another parent, for those who remember what is above them.</summary>
    internal static int moves;

    /// <summary>Set while the object is in that list.</summary>
    internal bool isWritten;

    /// <summary>How many bodies and colliders on and below this object follow its pose.</summary>
    internal int followers;

    /// <summary>Those of them that are on this object.</summary>
    internal int ownFollowers;

    /// <summary>Those on and below it, parents first, once physics has looked for them. Emptied when some come or go.</summary>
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
