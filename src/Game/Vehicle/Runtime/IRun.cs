namespace Vostrane.Game;

/// <summary>Missions of the level, as far as the player's vehicle has to do with them.</summary>
public interface IRun
{
    /// <summary>A mission is being driven, or stands ready.</summary>
    bool IsChosen { get; }

    /// <summary>Crawl mission over rocks, where a body touches the ground all the time.</summary>
    bool IsCrawl { get; }

    bool IsDerby { get; }

    /// <summary>Changes the hit points; harm is negative.</summary>
    void modHp(float dmg);

    /// <summary>Next point of the mission's route from a place; null where there is no route.</summary>
    Vector3? WayFrom(Vector3 place);
}
