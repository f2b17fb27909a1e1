namespace Vostrane.Game;

/// <summary>Notes how the player fights in a derby, so that the result can say what went well, and what to do better.</summary>
sealed class DerbyTally
{
    /// <summary>
    /// Speeds in metres a second. Standing: below it, a vehicle is a target that can't hurt others. Ramming: from it on, a blow
    /// does damage.
    /// </summary>
    const float Standing = 2.5f;
    const float Ramming = 9;

    /// <summary>
    /// Fraction of the fight from which standing still was the player's worst mistake, and fraction below which he was too
    /// seldom fast enough to ram.
    /// </summary>
    const float Long = 0.3f;
    const float Seldom = 0.25f;

    float fought;
    float stood;
    float charged;

    /// <summary>Number of blows that have cost the player hit points.</summary>
    int taken;

    /// <summary>Number of the player's blows that have cost rivals hit points.</summary>
    public int Landed { get; private set; }

    public void CountLanded() => Landed++;

    /// <summary>Called in each frame of the derby with the player's speed in metres a second.</summary>
    public void Step(float speed)
    {
        fought += Clock.Delta;
        if (speed < Standing)
            stood += Clock.Delta;
        if (speed > Ramming)
            charged += Clock.Delta;
    }

    public void CountBlow() => taken++;

    /// <summary>The mistake that cost the player most, with its seconds or its number of blows.</summary>
    public (Setback What, float Amount) FindWorst() =>
        stood > Long * fought ? (Setback.Standing, stood)
        : charged < Seldom * fought ? (Setback.TooSlowToRam, 0)
        : (Setback.Blows, taken);
}
