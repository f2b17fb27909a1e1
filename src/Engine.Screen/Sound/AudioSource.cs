namespace Vostrane.Engine;

/// <summary>Plays sounds from its object's place, or everywhere alike.</summary>
public sealed class AudioSource : Component
{
    public AudioClip? Clip { get; set; }

    public bool Loop { get; set; }

    /// <summary>0 to 1.</summary>
    public float Volume { get; set; } = 1;

    public float Pitch { get; set; } = 1;

    public bool Mute { get; set; }

    /// <summary>0 sounds the same everywhere, 1 comes from the object's place.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Metres within which it is at full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>Metres from which on it is no quieter (logarithmic) or silent (linear).</summary>
    public float MaxDistance { get; set; } = 500;

    public RollOff RollOff { get; set; }

    /// <summary>The mixer group that it goes through, by name.</summary>
    public string Group { get; set; } = "Game";

    /// <summary>Starts by itself when first enabled.</summary>
    public bool PlayAtStart { get; set; }

    /// <summary>Seconds into the clip; kept while stopped by Pause.</summary>
    public float Time { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Plays the clip from its start, or goes on after Pause.</summary>
    public void Play() => IsPlaying = Clip is not null;

    public void Stop() => IsPlaying = false;

    public void Pause() => IsPlaying = false;

    /// <summary>Plays another sound over what is running; several may overlap.</summary>
    public void PlayOnce(AudioClip? clip, float volume = 1) { }
}
