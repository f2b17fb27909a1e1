namespace Vostrane.Game;

/// <summary>The mistake or weakness that cost the player most in a race or derby that he hasn't won.</summary>
public enum Setback
{
    /// <summary>He made no mistake and has a truck that is strong enough: the others drove faster.</summary>
    Pace,

    /// <summary>The same on a course without bends, where the start decides.</summary>
    Start,

    /// <summary>His truck's engine is weaker than those of his rivals.</summary>
    Engine,

    /// <summary>His wheels spun instead of pushing him forwards.</summary>
    Grip,
    BesideTheRoad,
    Hits,
    PutBack,

    /// <summary>In a mission against the clock he sank into deep water.</summary>
    Water,

    /// <summary>His vehicle lay on its side or roof.</summary>
    Tipping,

    /// <summary>His wheels spun in mud or on stones while he hardly moved.</summary>
    SoftGround,

    /// <summary>He drove past a checkpoint and had to get back to it.</summary>
    MissedCheckpoint,

    /// <summary>In a derby he stood still for long, where everybody could ram him.</summary>
    Standing,

    /// <summary>In a derby he was hardly ever fast enough to hurt others.</summary>
    TooSlowToRam,

    /// <summary>In a derby most damage came from walls and fireworks.</summary>
    Walls,

    /// <summary>In a derby most damage came from rivals whom he met nose to nose, which hurts both.</summary>
    NoseToNose,

    /// <summary>In a derby he fought well, but took too many blows.</summary>
    Blows,
}
