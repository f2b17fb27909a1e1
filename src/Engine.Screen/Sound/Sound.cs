namespace Vostrane.Engine;

/// <summary>The sound device, and mixing without one.</summary>
public static class Sound
{
    /// <summary>Opens the device; without any, the game runs silently and sources still keep time.</summary>
    public static void Open() { }

    public static void Close() { }

    /// <summary>Halts all sources that don't ignore it, as while the game is paused.</summary>
    public static bool Paused { get; set; }

    /// <summary>Mixes the next part of what plays into stereo samples, 48000 a second. For tests and recordings, when no device is open.</summary>
    public static void Mix(Span<float> stereo) => stereo.Clear();
}
