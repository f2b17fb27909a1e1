namespace Vostrane.Engine;

/// <summary>Game time, real time and the lengths of frames and physics steps, in seconds.</summary>
public static class Clock
{
    /// <summary>Game time since the start; stands still at time scale 0.</summary>
    public static double Time { get; internal set; }

    /// <summary>
    /// The lengths of all frames since the start, added up, in seconds. This is real time, unless <see cref="IsStepped"/> is
    /// true.
    /// </summary>
    public static double RealTime { get; internal set; }

    /// <summary>Game time of the current physics step: the lengths of all steps so far, added up.</summary>
    public static double StepTime { get; internal set; }

    /// <summary>Length of this frame in game time; during a physics step, the length of that step.</summary>
    public static float Delta { get; internal set; }

    /// <summary>Length of this frame in real time.</summary>
    public static float RealDelta { get; internal set; }

    /// <summary>Length of a physics step; may change at any time.</summary>
    public static float FixedStep { get; set; } = 1 / 60f;

    public static float TimeScale { get; set; } = 1;

    /// <summary>Frames shown since the start.</summary>
    public static int Frame { get; internal set; }

    /// <summary>Physics steps made since the start.</summary>
    public static int Step { get; internal set; }

    /// <summary>
    /// Whether frames and physics steps run independently of real time, as in tests. The game then waits for background
    /// threads, so that a drive can be repeated exactly. While a player drives, the game never waits.
    /// </summary>
    public static bool IsStepped { get; set; } = true;

    /// <summary>The frame rate that the game aims at, at most 60 a second.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    internal static void Reset()
    {
        Time = RealTime = StepTime = 0;
        Delta = RealDelta = 0;
        FixedStep = 1 / 60f;
        TimeScale = 1;
        Frame = Step = 0;
    }
}
