namespace Vostrane.Engine;

/// <summary>What a body learned when it last asked for triggers. Side by side in memory, since of what sleeps a step looks at nothing else.</summary>
struct AskedTriggers
{
    /// <summary>How the triggers stood then; 0 while it is awake or one of them may drive off.</summary>
    public int Known;

    /// <summary>The last step in which it had no need to ask.</summary>
    public int RestedAt;

    /// <summary>The body's bounds at that time.</summary>
    public Bounds Box;
}
