namespace Vostrane.Game;

/// <summary>
/// Plays short sounds at positions in the world, using a small pool of sound sources. It also holds the sounds that all
/// vehicles share.
/// </summary>
public partial class AudioOneShotManager : Component
{
    /// <summary>One of the sound sources that are reused for all short sounds, and the object that it moves along with.</summary>
    public sealed class TrackedSource(AudioSource source)
    {
        public AudioSource source = source;
        public GameObject? target;
        public bool isTracking;
    }

    /// <summary>A sound that was played recently, remembered to drop repetitions.</summary>
    public readonly record struct PlayRecord(
        AudioClip clip,
        GameObject? transform,
        Vector3 position,
        long frame
    );

    const int dedupeFrameWindow = 10;
    const float dedupeDistanceThreshold = 0.5f;
    const int PauseBetweenCleanings = 50;

    static readonly List<PlayRecord> recentPlays = new(32);
    static AudioOneShotManager? _instance;

    string InteriorMixer = "Interior";
    public string ImpactMixer { get; private set; } = "Impact";
    int poolSize = 8;
    public List<TrackedSource> pool { get; private set; } = [];
    public int nextIndex { get; private set; }

    /// <summary>
    /// The sound manager in use; null if there is none. A manager that is left over from before all scenes were reset is
    /// ignored.
    /// </summary>
    public static AudioOneShotManager? Instance =>
        _instance != null && _instance!.Object.Scene == Scenes.Lasting ? _instance : null;

    protected override void OnCreated()
    {
        if (Instance != null)
        {
            GameObject.Destroy(Object);
            return;
        }
        _instance = this;
        recentPlays.Clear();
        Object.SurviveSceneLoads();
        LoadClips();
        for (int i = 0; i < poolSize; i++)
        {
            AudioSource source = new GameObject($"OneShotSource_{i}", Object).Add<AudioSource>();
            source.SpatialBlend = 1;
            pool.Add(new TrackedSource(source));
        }
    }

    /// <summary>Plays a sound at a fixed position.</summary>
    public static void PlayOneShot(AudioClip? clip, Vector3 position, float volume, float pitch)
    {
        if (clip is null || Instance is not { } manager || IsRepeat(clip, position))
            return;
        TrackedSource entry = manager.Next(manager.InteriorMixer, 16, 240, 1, RollOff.Logarithmic);
        (entry.target, entry.isTracking) = (null, false);
        Start(entry, clip, null, position, volume, pitch);
    }

    /// <summary>Plays a sound that moves with an object.</summary>
    public static void PlayOneShot(AudioClip? clip, GameObject? follow, float volume, float pitch)
    {
        if (Instance is { } manager)
            PlayOneShot(
                clip,
                follow,
                manager.InteriorMixer,
                volume,
                pitch,
                16,
                240,
                1,
                RollOff.Logarithmic
            );
    }

    public static void PlayOneShot(
        AudioClip? clip,
        GameObject? follow,
        string outputAudioMixerGroup,
        float volume,
        float pitch,
        float minDistance,
        float maxDistance,
        float spatialBlend,
        RollOff rolloffMode
    )
    {
        if (clip is null || follow == null || Instance is not { } manager || IsRepeat(clip, null))
            return;
        TrackedSource entry = manager.Next(
            outputAudioMixerGroup,
            minDistance,
            maxDistance,
            spatialBlend,
            rolloffMode
        );
        (entry.target, entry.isTracking) = (follow, true);
        Start(entry, clip, follow, follow!.Position, volume, pitch);
    }

    /// <summary>
    /// Whether the same sound was just played: wheels and contacts often ask for one several times at once.
    /// </summary>
    static bool IsRepeat(AudioClip clip, Vector3? position)
    {
        for (int i = recentPlays.Count - 1; i >= 0; i--)
        {
            PlayRecord last = recentPlays[i];
            if (Clock.Frame - last.frame > dedupeFrameWindow)
                return false;
            if (!ReferenceEquals(last.clip, clip))
                continue;
            if (
                position is not { } at
                || last.transform == null
                    && Vector3.Distance(at, last.position) <= dedupeDistanceThreshold
            )
                return true;
        }
        return false;
    }

    /// <summary>
    /// Returns the sound source that was used longest ago, after setting it up with the given values. If it is still playing,
    /// it is cut off.
    /// </summary>
    TrackedSource Next(string group, float near, float far, float blend, RollOff rollOff)
    {
        TrackedSource entry = pool[nextIndex];
        nextIndex = (nextIndex + 1) % pool.Count;
        AudioSource source = entry.source;
        source.Stop();
        (source.Group, source.SpatialBlend, source.RollOff) = (group, blend, rollOff);
        (source.MinDistance, source.MaxDistance) = (near, far);
        return entry;
    }

    static void Start(
        TrackedSource entry,
        AudioClip clip,
        GameObject? follow,
        Vector3 position,
        float volume,
        float pitch
    )
    {
        AudioSource source = entry.source;
        (source.Clip, source.Volume, source.Pitch) = (clip, volume, pitch);
        source.Object.Position = position;
        source.Play();
        recentPlays.Add(new PlayRecord(clip, follow, position, Clock.Frame));
    }

    protected override void OnAfterFrame()
    {
        foreach (TrackedSource entry in pool)
            if (entry.isTracking)
                Follow(entry);
        if (Clock.Frame % PauseBetweenCleanings == 0)
            recentPlays.RemoveAll(static r => Clock.Frame - r.frame > dedupeFrameWindow);
    }

    static void Follow(TrackedSource entry)
    {
        if (entry.target != null && entry.source.IsPlaying)
            entry.source.Object.Position = entry.target!.Position;
        else
            (entry.target, entry.isTracking) = (null, false);
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
