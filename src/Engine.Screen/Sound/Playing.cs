namespace Vostrane.Engine;

/// <summary>
/// A sound that a source plays. Its playback position advances even while it isn't mixed because louder sounds have taken all
/// voices.
/// </summary>
sealed class Playing(AudioSource source, AudioClip clip, bool isMain, float volume)
{
    public AudioSource Source => source;
    public AudioClip Clip => clip;

    /// <summary>Whether this is the source's own clip, not one played over it.</summary>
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

    /// <summary>Doppler effect: the pitch is higher while a source comes nearer, and lower while it goes away.</summary>
    public float Shift => SpeedOfSound / (SpeedOfSound + Parting);
    const float SpeedOfSound = 343;

    public Voice? Voice;
    public float Left;
    public float Right;
    public float Openness;

    public bool Loops => isMain && source.Loop;

    public float Loudness => MathF.Max(Left, Right);
}
