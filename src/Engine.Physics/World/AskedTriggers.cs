namespace Vostrane.Engine;

/// <summary>
/// The result of the last search for triggers that contain a body. As long as the body sleeps, a physics step reads only this
/// small struct.
/// </summary>
struct AskedTriggers
{
    /// <summary>
    /// The simulation's count of trigger changes at the time of the search; the result holds while that count stays the same.
    /// 0 if it can't be reused, because the body is awake or a trigger may move.
    /// </summary>
    public int Known;

    /// <summary>The last physics step in which the body slept and the result was reused instead of searching again.</summary>
    public int RestedAt;

    /// <summary>The body's bounding box at the time of the test.</summary>
    public Bounds Box;
}
