using System.Collections;

namespace Vostrane.Game;

/// <summary>A level's music and ambience: plays a queue of tracks without end and fades between them.</summary>
public class MusicManager : BaseComponent
{
    /// <summary>Seconds that the music takes to fade in or out.</summary>
    const float FadeTime = 1;

    /// <summary>
    /// Shortest and longest silence between two music tracks, in seconds, while the player drives without a mission.
    /// </summary>
    static readonly Vector2 rest = new(30, 90);

    public AudioSource? ThisLevelMusicSource;
    public AudioSource? ThisLevelAmbience;
    public AudioClip[] ThisLevelMusicTracks = [];
    public AudioClip[] MissionMusicTracks = [];
    public AudioClip[] RaceMusicTracks = [];
    public bool musicEnabled { get; private set; }

    /// <summary>Tracks that are played in turn at present.</summary>
    public AudioClip[] Queue { get; private set; } = [];

    // Running coroutines. SequentialPlayer plays the queue of tracks; FaderIn and FaderOut fade the music in and out.
    Routine? SequentialPlayer;
    Routine? FaderIn;
    Routine? FaderOut;

    protected override void OnCreated()
    {
        if (ThisLevelAmbience != null)
            ThisLevelAmbience!.Play();
        if (ThisLevelMusicTracks.Length == 0 || ThisLevelMusicSource == null)
            return;
        ThisLevelMusicSource!.Clip = ThisLevelMusicTracks[0];
        Queue = Session.Current switch
        {
            { preselectedMission: true, selectedMissionType: 1 } => RaceMusicTracks,
            { preselectedMission: true } => MissionMusicTracks,
            _ => ThisLevelMusicTracks,
        };
    }

    /// <summary>Starts or stops the music, and stores this choice.</summary>
    public void ToggleMusic(bool state)
    {
        musicEnabled = state;
        if (state)
            RestartSequentialPlayer();
        else
            StopSequentialPlayer();
        Preferences.SetInt("MUS", state ? 0 : 1);
    }

    public void StartMissionMusic() => Play(MissionMusicTracks);

    public void StartLevelMusic() => Play(ThisLevelMusicTracks);

    public void StartRaceMusic() => Play(RaceMusicTracks);

    void Play(AudioClip[] tracks)
    {
        Queue = tracks;
        RestartSequentialPlayer();
    }

    void RestartSequentialPlayer()
    {
        StopSequentialPlayer();
        SequentialPlayer = StartRoutine(PlayQueue());
    }

    void StopSequentialPlayer()
    {
        // Stops the routine that plays the queue, even if no track is heard: a track that was started in this very frame
        // doesn't count as playing yet.
        StopRoutine(SequentialPlayer);
        SequentialPlayer = null;
        if (ThisLevelMusicSource is not { IsPlaying: true } source)
            return;
        if (source.Volume > 0.1f)
            AudioFadeOut(source, FadeTime);
        else
            // A track that has just begun is too quiet to fade out, so it is stopped. It would otherwise play to its end
            // before the next one.
            source.Stop();
    }

    IEnumerator PlayQueue()
    {
        yield return null;
        AudioSource source = ThisLevelMusicSource!;
        bool began = false;
        for (int i = 0; Queue.Length > 0; i = (i + 1) % Math.Max(1, Queue.Length))
        {
            bool ending = false;
            bool roaming = ReferenceEquals(Queue, ThisLevelMusicTracks);
            bool rests = began && roaming && !GameStateManager.isMenu;
            while (source.IsPlaying)
            {
                // Mission and race tracks end abruptly, so they fade out before their end. A level's own tracks play to the
                // end.
                if (
                    !ending
                    && !roaming
                    && !source.Loop
                    && source.Clip!.Length - source.Time < FadeTime
                )
                {
                    ending = true;
                    AudioFadeOut(source, FadeTime);
                }
                yield return null;
            }
            if (rests)
                yield return Wait.RealSeconds(Chance.Effects.Range(rest.X, rest.Y));
            source.Loop = Queue.Length == 1;
            source.Clip = Queue[i];
            source.Time = 0;
            source.Play();
            began = true;
            AudioFadeIn(source, FadeTime);
        }
    }

    void AudioFadeOut(AudioSource audioSource, float fadeTime)
    {
        StopFades();
        FaderOut = StartRoutine(FadeOut(audioSource, fadeTime));
    }

    void AudioFadeIn(AudioSource audioSource, float fadeTime)
    {
        StopFades();
        FaderIn = StartRoutine(FadeIn(audioSource, fadeTime));
    }

    /// <summary>Stops running fades, before a new one begins.</summary>
    void StopFades()
    {
        StopRoutine(FaderOut);
        StopRoutine(FaderIn);
    }

    static IEnumerator FadeOut(AudioSource source, float time)
    {
        while (source.Volume > 0.05f)
        {
            source.Volume -= Clock.RealDelta / time;
            yield return null;
        }
        source.Volume = 0;
        source.Stop();
    }

    static IEnumerator FadeIn(AudioSource source, float time)
    {
        source.Volume = 0;
        while (source.Volume < 0.95f)
        {
            source.Volume += Clock.RealDelta / time;
            yield return null;
        }
        source.Volume = 1;
    }
}
