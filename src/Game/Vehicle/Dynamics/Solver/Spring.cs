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

    /// <summary>1 fully compressed, 0 fully extended.</summary>
    public float compression;

    /// <summary>0 linear, 1 the shared progressive curve.</summary>
    public float progressiveness;
    public float force;

    /// <summary>0 at the top of the travel, <see cref="maxLength"/> at full extension.</summary>
    public float length;

    /// <summary>Newtons at full compression.</summary>
    public float maxForce = 16000;
    public float maxLength = 0.35f;
    public float prevLength;

    /// <summary>Metres per second, positive while compressing.</summary>
    public float compressionVelocity;

    /// <summary>Metres per second, positive while compressing, before the ends of the travel stop the wheel.</summary>
    public float compressionVelocityUnclamped;
}
