namespace Vostrane.Engine;

/// <summary>
/// The result of a body's last test for triggers around it. It is a small struct of its own, because a physics step reads
/// nothing else of a sleeping body.
/// </summary>
struct AskedTriggers
{
    /// <summary>
    /// The simulation's count of trigger changes at the time of the test. 0 if the result can't be reused, because the body
    /// is awake or one of the triggers may move.
    /// </summary>
    public int Known;

    /// <summary>The last physics step in which the result could be reused.</summary>
    public int RestedAt;

    /// <summary>The body's bounding box at the time of the test.</summary>
    public Bounds Box;
}
