namespace Vostrane.Game;

/// <summary>Plays sounds for events in a level, such as countdowns and the crowd's reactions.</summary>
public class SoundManager : BaseComponent
{
    public enum SoundTypes
    {
        ButtonTap = 0,
        Beep1 = 1,
        Beep2 = 2,
        CrowdReactionSmall = 3,
        CrowdReactionLarge = 4,
    }

    string AmbientMixer = "Ambient";
    string UIMixer = "Interface";

    /// <summary>Sound sources by <see cref="SoundTypes"/>.</summary>
    AudioSource[] AudioSources = [];

    protected override void OnFirstFrame() =>
        AudioSources = [
            Make("Interface/tap", UIMixer, 0.5f),
            Make("Interface/beep1", UIMixer, 0.5f),
            Make("Interface/beep2", UIMixer, 0.5f),
            Make("Interface/crowdSmall", AmbientMixer, 1),
            Make("Interface/crowdLarge", AmbientMixer, 1),
        ];

    AudioSource Make(string sound, string group, float volume)
    {
        AudioSource source = new GameObject("audio", Object).Add<AudioSource>();
        (source.Clip, source.Group, source.Volume) = (SoundBank.Load(sound), group, volume);
        return source;
    }

    public void PlaySound(int soundID) => PlaySound(soundID, false);

    /// <summary>Plays a sound. If it is already playing, it restarts only if ignoreIsPlaying is set.</summary>
    void PlaySound(int soundId, bool ignoreIsPlaying)
    {
        if (
            (uint)soundId < AudioSources.Length
            && (ignoreIsPlaying || !AudioSources[soundId].IsPlaying)
        )
            AudioSources[soundId].Play();
    }
}
