namespace Vostrane.Game;

/// <summary>Gives a level its music, its background sounds and the sounds of its events.</summary>
static class LevelSounds
{
    public static void Add(LevelTraits level)
    {
        new GameObject("SoundManager").Add<SoundManager>();
        // The object stays inactive until the music manager has its tracks.
        GameObject holder = new("MusicManager", null, false);
        MusicManager music = holder.Add<MusicManager>();
        music.MissionMusicTracks = Tracks(level.MissionMusic);
        music.RaceMusicTracks = Tracks(level.RaceMusic);
        music.ThisLevelMusicSource = Loop(new GameObject("Music", holder), "Tracks");
        music.ThisLevelMusicSource.Loop = false;
        music.ThisLevelAmbience = Loop(new GameObject("Ambience", holder), "Ambient");
        Choose(music, level, GameStateManager.Instance != null && StartGame.BeginsByNight);
        holder.Active = true;
    }

    /// <summary>
    /// Chooses the background sounds for day or night, such as birds or crickets. Called when the level's light changes.
    /// </summary>
    public static void ShowHour(bool night)
    {
        if (GameObject.FindFirst<MusicManager>() is { ThisLevelAmbience: { } ambience } music)
            if (Choose(music, LevelList.Current, night))
                ambience.Play();
    }

    /// <summary>
    /// Sets the music and background sounds for day or night. Returns false if the background sounds stay the same.
    /// </summary>
    static bool Choose(MusicManager music, LevelTraits level, bool night)
    {
        music.ThisLevelMusicTracks = Tracks(night ? level.NightMusic : level.Music);
        AudioClip? ambience = SoundBank.Load("Ambience/" + (night ? level.NightAir : level.Air));
        if (ReferenceEquals(music.ThisLevelAmbience!.Clip, ambience))
            return false;
        music.ThisLevelAmbience.Clip = ambience;
        // Starts the recording of background sounds at a random time within it, so that they differ from drive to drive.
        if (ambience is not null)
            music.ThisLevelAmbience.Time = Chance.Effects.Range(0f, ambience.Length);
        return true;
    }

    static AudioClip[] Tracks(string[] names) =>
        [.. names.Select(static n => SoundBank.Load("Music/" + n)).OfType<AudioClip>()];

    static AudioSource Loop(GameObject on, string group)
    {
        AudioSource source = on.Add<AudioSource>();
        (source.Group, source.Loop) = (group, true);
        return source;
    }
}
