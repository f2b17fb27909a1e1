namespace Vostrane.Game;

/// <summary>What the player's vehicle needs to know about the current mission, and how it reports damage to it.</summary>
public interface IRun
{
    /// <summary>True if a mission is running or about to start.</summary>
    bool IsChosen { get; }

    /// <summary>True for a crawling mission over rocks, where the body touches the ground all the time.</summary>
    bool IsCrawl { get; }

    bool IsDerby { get; }

    /// <summary>Adds to the hit points of the player's vehicle; damage is negative.</summary>
    void modHp(float dmg);

    /// <summary>Next point of the mission's route from a place; null where there is no route.</summary>
    Vector3? WayFrom(Vector3 place);
}
