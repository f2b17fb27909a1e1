namespace Vostrane.Engine;

/// <summary>Writes mixed sound to a WAV file, to be listened to or measured.</summary>
public static class WaveFile
{
    /// <summary>Writes stereo samples, 48,000 a second, as 16-bit numbers.</summary>
    public static void Write(string file, ReadOnlySpan<float> stereo)
    {
        using BinaryWriter to = new(File.Create(file));
        int size = stereo.Length * 2;
        to.Write("RIFF"u8);
        to.Write(36 + size);
        to.Write("WAVEfmt "u8);
        to.Write(16);
        to.Write((short)1);
        to.Write((short)2);
        to.Write(Sound.Rate);
        to.Write(Sound.Rate * 4);
        to.Write((short)4);
        to.Write((short)16);
        to.Write("data"u8);
        to.Write(size);
        foreach (float s in stereo)
            to.Write((short)(Math.Clamp(s, -1, 1) * short.MaxValue));
    }
}
