namespace Vostrane.Engine;

/// <summary>
/// What a routine yields to pause for a while. Instead it may also yield null (waits for the next frame), another routine, or
/// a <see cref="Loading"/>.
/// </summary>
public sealed class Wait
{
    internal enum Kind
    {
        Seconds,
        RealSeconds,
        PhysicsStep,
        EndOfFrame,
        Until,
    }

    internal readonly Kind kind;
    internal readonly double seconds;
    internal readonly Func<bool>? condition;

    Wait(Kind kind, double seconds = 0, Func<bool>? condition = null)
    {
        this.kind = kind;
        this.seconds = seconds;
        this.condition = condition;
    }

    /// <summary>Waits until the next physics step has moved the bodies.</summary>
    public static readonly Wait PhysicsStep = new(Kind.PhysicsStep);

    /// <summary>Waits until the frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new(Kind.EndOfFrame);

    /// <summary>Waits for a time in game seconds; zero or less waits until the next frame.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);

    /// <summary>Waits for a time in real seconds, which also passes while the game is paused.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    /// <summary>Waits until a condition holds, tested once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, 0, condition);
}
