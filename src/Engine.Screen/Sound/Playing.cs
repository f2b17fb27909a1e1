namespace Vostrane.Engine;

/// <summary>A sound that a source plays. It keeps time even while no voice is free for it.</summary>
sealed class Playing(AudioSource source, AudioClip clip, bool isMain, float volume)
{
    public AudioSource Source => source;
    public AudioClip Clip => clip;

    /// <summary>The source's own clip, not one played over it.</summary>
    public bool IsMain => isMain;

    public float Volume => volume;

    /// <summary>Frames into the clip, while it has no voice.</summary>
    public double Place;

    /// <summary>False until the first frame that could let it be heard: that one plays its very start.</summary>
    public bool HasBegun;

    /// <summary>A long clip's samples from its place on, until a voice takes them over.</summary>
    public Task<SampleStream>? Stream;

    public Task<SampleStream>? OpenStream() => clip.IsLong ? clip.Open((int)Place) : null;

    /// <summary>Whether the clip can be heard at once; if not, it is being loaded.</summary>
    public bool IsReady => (Stream ??= OpenStream())?.IsCompleted ?? clip.IsReady;

    /// <summary>Metres to the ears, and how fast that grows, in metres a second.</summary>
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
