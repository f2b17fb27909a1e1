namespace Vostrane.Engine;

/// <summary>
/// A sound that a source plays. While the mixer is busy with louder sounds it can't be heard, but its playback position still
/// advances.
/// </summary>
sealed class Playing(AudioSource source, AudioClip clip, bool isMain, float volume)
{
    public AudioSource Source => source;
    public AudioClip Clip => clip;

    /// <summary>
    /// True for the source's <see cref="AudioSource.Clip"/>; false for a sound started by <see cref="AudioSource.PlayOnce"/>,
    /// which plays at the same time.
    /// </summary>
    public bool IsMain => isMain;

    public float Volume => volume;

    /// <summary>Playback position in samples, while no <see cref="Voice"/> (a slot of the mixer) plays the sound.</summary>
    public double Place;

    /// <summary>
    /// Whether the sound's playback position advances. That begins only after the first frame in which the sound could be
    /// heard, so that its very beginning isn't skipped.
    /// </summary>
    public bool HasBegun;

    /// <summary>The samples of a long clip from the present position on, until a voice takes them over.</summary>
    public Task<SampleStream>? Stream;

    public Task<SampleStream>? OpenStream() => clip.IsLong ? clip.Open((int)Place) : null;

    /// <summary>Whether the clip can be heard at once; if not, it is being decoded.</summary>
    public bool IsReady => (Stream ??= OpenStream())?.IsCompleted ?? clip.IsReady;

    /// <summary>Distance to the listener in metres. <see cref="Parting"/> is how fast it grows, in metres a second.</summary>
    public float Distance = float.NaN;
    public float Parting;

    /// <summary>
    /// Factor on the pitch for the Doppler effect: above 1 while the source comes nearer, below 1 while it goes away.
    /// </summary>
    public float Shift => SpeedOfSound / (SpeedOfSound + Parting);
    const float SpeedOfSound = 343;

    public Voice? Voice;
    public float Left;
    public float Right;
    public float Openness;

    public bool Loops => isMain && source.Loop;

    public float Loudness => MathF.Max(Left, Right);
}
