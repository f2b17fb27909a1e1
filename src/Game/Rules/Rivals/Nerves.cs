namespace Vostrane.Game;

/// <summary>
/// Makes a rival err after somebody has been close behind it for a while: it misses a gear, or brakes too much before a bend.
/// </summary>
sealed class Nerves(SimpleAICarController driver)
{
    /// <summary>Distance in metres behind the rival, and to its sides, within which another vehicle makes it nervous.</summary>
    const float Behind = 22;
    const float Aside = 7;

    /// <summary>
    /// Shortest, Longest: range of the time in seconds that a rival drives without a mistake while somebody is close behind.
    /// Calmer: fraction by which each skill level lengthens this time.
    /// </summary>
    const float Shortest = 6;
    const float Longest = 20;
    const float Calmer = 0.25f;

    /// <summary>
    /// Gear, Bend: seconds for which a rival misses a gear, or is too slow in bends. TooSlow: factor on its speed in those
    /// bends.
    /// </summary>
    const float Gear = 0.9f;
    const float Bend = 3;
    const float TooSlow = 0.75f;

    float bears = Chance.Game.Range(Shortest, Longest);

    /// <summary>Seconds for which somebody has been close behind.</summary>
    float pressed;

    /// <summary>Seconds that the present mistake still lasts.</summary>
    float left;
    bool isGear;

    public bool MissesGear => left > 0 && isGear;

    /// <summary>Factor on the speed that the rival plans for bends; below 1 while it errs.</summary>
    public float Daring => left > 0 && !isGear ? TooSlow : 1;

    /// <summary>Updates the nervousness and the mistakes; called in each step of the rival's driver.</summary>
    public void Step()
    {
        if (left > 0)
        {
            left -= Clock.Delta;
            return;
        }
        pressed = IsPressed ? pressed + Clock.Delta : 0;
        if (pressed < bears)
            return;
        isGear = Chance.Game.Value < 0.5f;
        left = isGear ? Gear : Bend;
        pressed = 0;
        bears = Chance.Game.Range(Shortest, Longest) * (1 + Calmer * driver.tracker!.aiLevel);
    }

    bool IsPressed
    {
        get
        {
            foreach (CarTracker? other in driver.tracker.Living()?.manager.Living()?.allCars ?? [])
                if (
                    other != null
                    && driver.Object.InverseTransformPoint(other!.Position)
                        is { X: > -Aside and < Aside, Z: > -Behind and < 0 }
                )
                    return true;
            return false;
        }
    }
}
