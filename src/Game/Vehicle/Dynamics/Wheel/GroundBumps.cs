namespace Vostrane.Game;

/// <summary>
/// Small bumps that a wheel feels on loose ground. They are calculated from the wheel's position, so all players feel the
/// same ones.
/// </summary>
public sealed class GroundBumps
{
    /// <summary>
    /// Fraction of a bump's height that moves the wheel: a tyre rolls over most of a bump that is shorter than its contact
    /// patch.
    /// </summary>
    const float Envelope = 0.3f;

    /// <summary>Distance in metres between bumps at walking pace.</summary>
    const float Apart = 0.35f;

    /// <summary>
    /// Height of the ground at the wheel's present position (here), and of the bump or hollow that it rolls over now
    /// (height). Both are measured downwards in steps of 2 mm, so hollows are positive and bumps negative.
    /// </summary>
    int here;
    int height;

    /// <summary>
    /// Positions of the last bump that the wheel reached (last) and of the one before it (older), and the distance in metres
    /// from the older one to the wheel (gone).
    /// </summary>
    Vector3 last;
    Vector3 older;
    float gone;

    /// <summary>Depth in metres by which bumpy ground lowers the wheel's contact point; below 0 on top of a bump.</summary>
    public float Depth { get; private set; }

    /// <summary>Updates the bump height after the wheel has rolled to a new position.</summary>
    /// <param name="speed">Speed in metres a second; a fast wheel skips bumps.</param>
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
