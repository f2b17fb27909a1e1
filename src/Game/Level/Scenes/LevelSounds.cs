namespace Vostrane.Game;

/// <summary>Gives a level its music, the air around it and the sounds of its events.</summary>
static class LevelSounds
{
    public static void Add(LevelTraits level)
    {
        new GameObject("SoundManager").Add<SoundManager>();
        // Switched on when it knows its tracks.
        GameObject holder = new("MusicManager", null, false);
        MusicManager music = holder.Add<MusicManager>();
        bool night = GameStateManager.Instance != null && Session.Current.night;
        music.ThisLevelMusicTracks = Tracks(night ? level.NightMusic : level.Music);
        music.MissionMusicTracks = Tracks(level.MissionMusic);
        music.RaceMusicTracks = Tracks(level.RaceMusic);
        music.ThisLevelMusicSource = Loop(new GameObject("Music", holder), "Tracks");
        music.ThisLevelMusicSource.Loop = false;
        music.ThisLevelAmbience = Loop(new GameObject("Ambience", holder), "Ambient");
        music.ThisLevelAmbience.Clip = SoundBank.Load(
            "Ambience/" + (night ? level.NightAir : level.Air)
        );
        holder.Active = true;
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
