namespace Vostrane.Game;

/// <summary>A wheel's suspension spring.</summary>
[Serializable]
public class Spring
{
    public enum ExtensionState
    {
        Normal = 0,

        /// <summary>The wheel hangs at the end of its travel.</summary>
        OverExtended = 1,

        /// <summary>The wheel is at or above the top of its travel.</summary>
        BottomedOut = 2,
    }

    public ExtensionState extensionState;

    /// <summary>How far the spring is compressed: 0 fully extended, 1 fully compressed.</summary>
    public float compression;

    /// <summary>Shape of the response: 0 linear, 1 the progressive curve that all vehicles share.</summary>
    public float progressiveness;
    public float force;

    /// <summary>Current length in metres: 0 at the top of the travel, <see cref="maxLength"/> at full extension.</summary>
    public float length;

    /// <summary>Force in newtons at full compression.</summary>
    public float maxForce = 16000;
    public float maxLength = 0.35f;
    public float prevLength;

    /// <summary>Compression speed in metres per second, negative while the spring extends.</summary>
    public float compressionVelocity;

    /// <summary>Compression speed in metres per second, as it would be if the ends of the travel didn't stop the wheel.</summary>
    public float compressionVelocityUnclamped;
}
