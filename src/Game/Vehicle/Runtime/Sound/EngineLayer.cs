namespace Vostrane.Game;

/// <summary>Recording of an engine, with and without its muffler, and the source that plays it.</summary>
public sealed class EngineLayer(AudioSource source)
{
    public AudioSource Source => source;

    public AudioClip? Muffled { get; private set; }
    public AudioClip? Open { get; private set; }

    /// <summary>Turns a minute at which it was recorded.</summary>
    public int Rpm { get; private set; } = 3000;

    /// <summary>Volume at full load, 0 to 1.</summary>
    public float Volume { get; private set; }

    /// <summary>The layer was heard in the last step.</summary>
    public bool WasHeard { get; set; }

    /// <summary>Seconds of the recording in which every cylinder fires once.</summary>
    public float Cycle => 120f / Rpm;

    public bool IsHeard => source.Volume > 0.002f && source.Clip is not null;

    /// <summary>Takes the recordings of a model's voice.</summary>
    public void Take(VehicleVoice voice, int index)
    {
        (Muffled, Open) = (voice.Clips[index], voice.OpenClips.ElementAtOrDefault(index));
        (Rpm, Volume) = (voice.Speeds[index], voice.Volume(VehicleVoice.Layers[index]));
        source.Timbre = voice.Timbre;
    }

    public void Play(bool unmuffled)
    {
        source.Clip = unmuffled ? Open ?? Muffled : Muffled;
        source.Clip?.Prepare();
        SoundController.KeepAlive(source);
    }
}
