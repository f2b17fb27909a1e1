namespace Vostrane.Engine;

/// <summary>The unit of a push.</summary>
public enum ForceKind
{
    /// <summary>Newtons over the next step.</summary>
    Force,

    /// <summary>Metres per second squared over the next step, whatever the mass.</summary>
    Acceleration,

    /// <summary>Newton seconds at once.</summary>
    Impulse,

    /// <summary>Metres per second at once, whatever the mass.</summary>
    VelocityChange,
}
