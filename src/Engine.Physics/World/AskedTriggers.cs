namespace Vostrane.Engine;

/// <summary>
/// The result of a body's last trigger test. All in one small struct, since a step reads nothing else of a sleeping
/// body.
/// </summary>
struct AskedTriggers
{
    /// <summary>How the triggers stood then; 0 while it is awake or one of them may drive off.</summary>
    public int Known;

    /// <summary>The last step in which it had no need to ask.</summary>
    public int RestedAt;

    /// <summary>The body's bounds at that time.</summary>
    public Bounds Box;
}
