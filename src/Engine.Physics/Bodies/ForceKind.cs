namespace Vostrane.Engine;

/// <summary>The kind of a push on a body, which decides on its unit.</summary>
public enum ForceKind
{
    /// <summary>A force in newtons, acting during the next physics step.</summary>
    Force,

    /// <summary>An acceleration in metres per second squared during the next physics step, whatever the body's mass.</summary>
    Acceleration,

    /// <summary>An impulse in newton seconds, acting at once.</summary>
    Impulse,

    /// <summary>A change of speed in metres per second, acting at once whatever the body's mass.</summary>
    VelocityChange,
}
