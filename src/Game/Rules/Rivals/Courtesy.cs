namespace Vostrane.Game;

/// <summary>
/// Makes the easiest rivals polite: once the player has been close behind one for some time, it drives at the road's edge, so
/// that he has room to pass.
/// </summary>
sealed class Courtesy(SimpleAICarController driver)
{
    /// <summary>
    /// Near: distance in metres ahead of the player at which a rival reacts to him. Aside: metres by which the rival then
    /// moves aside to let him pass.
    /// </summary>
    const float Near = 25;
    const float Aside = 2.2f;

    /// <summary>
    /// Nerve, NoNerve: the longest and the shortest time in seconds for which a rival keeps its lane while the player is close
    /// behind. Each rival gets a random value between them.
    /// </summary>
    const float Nerve = 25;
    const float NoNerve = 1;

    /// <summary>Seconds for which a rival makes room.</summary>
    const float Yield = 8;

    readonly float nerve = Chance.Game.Range(NoNerve, Nerve);

    /// <summary>The time at which the player came close behind this rival.</summary>
    double? pressed;

    /// <summary>
    /// Returns the rival's offset in metres to the right of the course's middle: his usual lane, or farther out while he lets
    /// the player pass.
    /// </summary>
    public float Lane(float own)
    {
        bool isPressed =
            driver.tracker is { aiLevel: 0, Lead: > 0, FromPlayer: < Near }
            && !(Clock.Time - pressed > nerve + Yield);
        pressed = isPressed ? pressed ?? Clock.Time : null;
        return Clock.Time - pressed > nerve ? own + (own < 0 ? -Aside : Aside) : own;
    }
}
