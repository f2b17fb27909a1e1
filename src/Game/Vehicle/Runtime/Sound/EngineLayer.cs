namespace Vostrane.Game;

/// <summary>One of an engine's recordings, with and without a muffler, and the sound source that plays it.</summary>
public sealed class EngineLayer(AudioSource source)
{
    public AudioSource Source => source;

    public AudioClip? Muffled { get; private set; }
    public AudioClip? Open { get; private set; }

    /// <summary>Engine speed in revolutions per minute at which the sound was recorded.</summary>
    public int Rpm { get; private set; } = 3000;

    /// <summary>Volume at full load, 0 to 1.</summary>
    public float Volume { get; private set; }

    /// <summary>Whether the recording was audible at the last update.</summary>
    public bool WasHeard { get; set; }

    /// <summary>Length in seconds of one engine cycle in the recording, in which every cylinder fires once.</summary>
    public float Cycle => 120f / Rpm;

    public bool IsHeard => source.Volume > 0.002f && source.Clip is not null;

    /// <summary>
    /// Loads one of the recordings of a vehicle's engine, with its volume and engine speed. <c>index</c> is its place in <see
    /// cref="VehicleVoice.Layers"/>.
    /// </summary>
    public void Take(VehicleVoice voice, int index)
    {
        (Muffled, Open) = (voice.Clips[index], voice.OpenClips.ElementAtOrDefault(index));
        (Rpm, Volume) = (voice.Speeds[index], voice.Volume(VehicleVoice.Layers[index]));
        source.Timbre = voice.EngineTimbre;
    }

    public void Play(bool unmuffled)
    {
        source.Clip = unmuffled ? Open ?? Muffled : Muffled;
        source.Clip?.Prepare();
        SoundController.KeepAlive(source);
    }
}
