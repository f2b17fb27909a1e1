namespace Vostrane.Game;

/// <summary>
/// Estimates how fast the player would drive at any place of a race's course, from how he has driven so far. Rivals who keep
/// near him drive by this: in bends as he does in bends, on straights as he does on straights.
/// </summary>
sealed class PlayerForm
{
    /// <summary>Seconds over which his speed is compared with the course's planned one.</summary>
    const float Lately = 12;

    /// <summary>Kilometres an hour that his top speed loses in a second until he reaches it again.</summary>
    const float Forgotten = 0.4f;

    /// <summary>Speed in km/h below which he has had a mishap: others don't slow down for that.</summary>
    const float Stopped = 9;

    /// <summary>His top speed lately, in km/h.</summary>
    float top = 40;

    /// <summary>His speed as a fraction of the planned one, or of his top speed where the course allows more than that.</summary>
    float share = 0.8f;

    /// <summary>Notes how the player drives now.</summary>
    /// <param name="kmh">His speed in km/h.</param>
    /// <param name="planned">The speed in km/h that the course allows at his place.</param>
    /// <param name="seconds">Seconds since the last note.</param>
    public void Note(float kmh, float planned, float seconds)
    {
        if (kmh < Stopped)
            return;
        top = MathF.Max(kmh, top - Forgotten * seconds);
        share += (MathF.Min(kmh / MathF.Min(planned, top), 1.4f) - share) * seconds / Lately;
    }

    /// <summary>The player's likely speed in km/h where the course allows the given one.</summary>
    public float Where(float planned) => share * MathF.Min(planned, top);
}
