namespace Vostrane.Engine;

/// <summary>
/// The result of the last search for triggers that contain a body. As long as the body sleeps, a physics step reads only this
/// small struct.
/// </summary>
struct AskedTriggers
{
    /// <summary>
    /// The simulation's counter of trigger changes at the time of the search. If the counter has another value now, the
    /// result is out of date; 0 means that it can't be reused.
    /// </summary>
    public int Known;

    /// <summary>The last physics step in which the body slept and the result was reused instead of searching again.</summary>
    public int RestedAt;

    /// <summary>The body's bounding box at the time of the test.</summary>
    public Bounds Box;
}
