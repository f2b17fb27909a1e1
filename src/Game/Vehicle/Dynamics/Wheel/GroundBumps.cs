namespace Vostrane.Game;

/// <summary>Small bumps of dirty ground under a wheel. They follow from the wheel's place, so all who drive there feel the same ones.</summary>
public sealed class GroundBumps
{
    /// <summary>
    /// Share of a bump that reaches the wheel: a tyre rolls over most of one that is shorter than its own footprint.
    /// </summary>
    const float Envelope = 0.3f;

    /// <summary>Metres from one bump to the next, at walking pace.</summary>
    const float Apart = 0.35f;

    /// <summary>Heights in steps of 2 mm: that of the wheel's place, and that of the bump it rolls over.</summary>
    int here;
    int height;

    /// <summary>Places of the last two bumps, and the metres from the older one.</summary>
    Vector3 last;
    Vector3 older;
    float gone;

    /// <summary>Metres that the wheel sinks below the even ground.</summary>
    public float Depth { get; private set; }

    /// <summary>Rolls the wheel on to a place.</summary>
    /// <param name="speed">Metres a second; a fast wheel skips bumps.</param>
    public void RollTo(Vector3 place, float speed, bool isLoose)
    {
        int before = here;
        int cell = Maths.Round(4 * (place.X + place.Z));
        here = (unchecked(cell * 73856093) ^ (cell >> 3)) % 30 - 10;
        float way = Vector3.Distance(older, place);
        float rolled = 2 * MathF.Abs(way - gone);
        gone = way;
        if (here != before && gone > Apart * (1 + 0.05f * speed))
        {
            (older, last, height) = (last, place, here);
            gone = Vector3.Distance(older, place);
            rolled = 0;
        }
        Depth = isLoose ? Depth + (0.002f * height - Depth) * MathF.Min(rolled, 1) * Envelope : 0;
    }
}
