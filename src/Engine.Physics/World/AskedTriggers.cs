namespace Vostrane.Engine;

/// <summary>
/// The result of the last search for triggers that contain a body. As long as the body sleeps, a physics step reads only this
/// small struct.
/// </summary>
struct AskedTriggers
{
    /// <summary>
    /// The value that the simulation's counter of trigger changes had at the time of the search. If the counter has changed
    /// since, the body must be tested again. 0 means that it must be tested again in any case.
    /// </summary>
    public int Known;

    /// <summary>
    /// The last physics step in which the body wasn't tested again, because it slept and was still in the same triggers.
    /// </summary>
    public int RestedAt;

    /// <summary>The body's bounding box at the time of the search.</summary>
    public Bounds Box;
}
