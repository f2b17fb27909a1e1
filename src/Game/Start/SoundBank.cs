namespace Vostrane.Game;

/// <summary>Finds sounds below content/Sounds.</summary>
static class SoundBank
{
    static SoundBank() => AudioClip.Install();

    /// <summary>The sound of a name such as "Impacts/landingBig"; null, and a line in the log, if there is none.</summary>
    public static AudioClip? Load(string name)
    {
        AudioClip? clip = Resources.Load<AudioClip>("Sounds/" + name);
        if (clip is null)
            Log.Warning($"The sound {name} is missing");
        return clip;
    }
}
