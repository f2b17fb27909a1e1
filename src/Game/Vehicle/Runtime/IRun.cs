namespace Vostrane.Game;

/// <summary>The level's missions, as far as the player's vehicle has to do with them.</summary>
public interface IRun
{
    /// <summary>A mission is driven, or stands ready.</summary>
    bool IsChosen { get; }

    /// <summary>Over rocks, where a body touches the ground all the time.</summary>
    bool IsCrawl { get; }

    bool IsDerby { get; }

    /// <summary>Changes the hit points; harm is negative.</summary>
    void modHp(float dmg);

    /// <summary>Where the vehicle comes back to instead of where it is, and what lies ahead of there.</summary>
    (Vector3 Place, Vector3 Ahead)? PlaceAfterReset(IReadOnlyList<GameObject> derbyPlaces);
}
