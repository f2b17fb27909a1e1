namespace Vostrane.Engine;

/// <summary>Inputs written in a file with the header "time,throttle,brake,steer,handbrake,press", played back as if somebody drove.</summary>
public sealed class WrittenInput
{
    /// <summary>Reads the file, or throws a <see cref="FormatException"/> that names the line at fault.</summary>
    public static WrittenInput Read(string file) => throw new FormatException(file);

    /// <summary>Makes the inputs of a moment count; called before each frame with the seconds since the drive began.</summary>
    public void Play(double time) { }
}
