namespace Vostrane.Game;

/// <summary>Finds sounds below content/Sounds.</summary>
static class SoundBank
{
    static SoundBank() => AudioClip.Install();

    /// <summary>Loads a sound by its name, such as "Impacts/landingBig"; logs a message and returns null if there is none.</summary>
    public static AudioClip? Load(string name)
    {
        AudioClip? clip = Resources.Load<AudioClip>("Sounds/" + name);
        if (clip is null)
            Log.Warning($"The sound {name} is missing");
        return clip;
    }
}
