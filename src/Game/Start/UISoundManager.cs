/*
 * Loads the interface's clips when the component is constructed and gives each clip an audio
 * source of its own on the first frame. Callers reach the component through Current and call a
 * Play method, which ends in Play on one of those sources. The methods differ in what they do when
 * something is still sounding: some drop the request, others start regardless. Before the first
 * frame the sources don't exist yet, and requests are then silently ignored.
 */
namespace Vostrane.Game;

/// <summary>Plays the sounds of the interface. Each sound has its own audio source, so that none interrupts another.</summary>
public class UISoundManager : BaseComponent
{
    /// <summary>The current instance; null if the game runs without an interface.</summary>
    public static UISoundManager? Current
    {
        get => field.Living();
        private set;
    }

    /// <summary>
    /// The instance created last becomes Current. This happens before the sources are made, so
    /// callers can already find it while it is still mute.
    /// </summary>
    protected override void OnCreated() => Current = this;

    /// <summary>Seconds after a scene load in which opening menus is silent.</summary>
    const float QuietStart = 1;

    /// <summary>
    /// A clip that can't be found is null here; SoundBank has then logged a warning, and the game
    /// goes on without that sound.
    /// </summary>
    AudioClip? NavigationSound = Clip("navigation");
    AudioClip?[] UpgradeSounds = [Clip("upgrade1"), Clip("upgrade2"), Clip("upgrade3")];
    AudioClip? KachingSound = Clip("kaching");
    AudioClip? StarSound = Clip("star");
    AudioClip? TrophySound = Clip("trophy");
    AudioClip? ToggleOnSound = Clip("toggleOn");
    AudioClip? ToggleOffSound = Clip("toggleOff");
    AudioClip? SliderDownSound = Clip("sliderDown");
    AudioClip? SliderUpSound = Clip("sliderUp");
    AudioClip? ErrorSound = Clip("error");
    AudioClip? LoseSound = Clip("lose");
    AudioClip? FinishSound = Clip("finish");
    AudioClip? BeepSound = Clip("beep");
    AudioClip? PaintSound = Clip("paint");
    AudioClip? LandedSound = Clip("blowLanded");
    AudioClip? TakenSound = Clip("blowTaken");

    string UIMixer = "Interface";
    AudioSource? NavigationSoundSource;
    /// <summary>
    /// Filled in the order of UpgradeSounds, with one source per entry even where the clip is
    /// missing; empty until the first frame.
    /// </summary>
    List<AudioSource> UpgradeSoundSources = [];
    AudioSource? KachingSource;
    AudioSource? StarSource;
    AudioSource? TrophySource;
    AudioSource? ToggleOnSource;
    AudioSource? ToggleOffSource;
    AudioSource? SliderDownSource;
    AudioSource? SliderUpSource;
    AudioSource? ErrorSource;
    AudioSource? LoseSource;
    AudioSource? FinishSource;
    AudioSource? BeepSource;
    AudioSource? PaintSource;
    AudioSource? LandedSource;
    AudioSource? TakenSource;

    /// <summary>Index of the next upgrade sound.</summary>
    int u;

    protected override void OnFirstFrame()
    {
        NavigationSoundSource = Make(NavigationSound);
        foreach (AudioClip? upgrade in UpgradeSounds)
            UpgradeSoundSources.Add(Make(upgrade));
        KachingSource = Make(KachingSound);
        StarSource = Make(StarSound);
        TrophySource = Make(TrophySound);
        ErrorSource = Make(ErrorSound);
        LoseSource = Make(LoseSound);
        FinishSource = Make(FinishSound);
        ToggleOnSource = Make(ToggleOnSound);
        ToggleOffSource = Make(ToggleOffSound);
        SliderDownSource = Make(SliderDownSound);
        SliderUpSource = Make(SliderUpSound);
        BeepSource = Make(BeepSound);
        PaintSource = Make(PaintSound);
        LandedSource = Make(LandedSound);
        TakenSource = Make(TakenSound);
    }

    static AudioClip? Clip(string name) => SoundBank.Load("Interface/" + name);

    AudioSource Make(AudioClip? clip)
    {
        // A missing clip still gets a source, on an object named "audio".
        AudioSource source = new GameObject(clip?.Name ?? "audio", Object).Add<AudioSource>();
        (source.Clip, source.Group) = (clip, UIMixer);
        return source;
    }

    /// <summary>
    /// The navigation sound gives way to error, finish, star and lose. This works only if those are
    /// started first; one that starts later plays over it.
    /// </summary>
    public void PlayNavigation()
    {
        if (
            NavigationSoundSource != null
            && !IsPlaying(NavigationSoundSource)
            && !IsPlaying(ErrorSource)
            && !IsPlaying(FinishSource)
            && !IsPlaying(StarSource)
            && !IsPlaying(LoseSource)
            && GameStateManager.timeSinceLastSceneLoad > QuietStart
        )
            NavigationSoundSource!.Play();
    }

    /// <summary>
    /// Starts without checking what is playing, so quick switching can let the on and off sounds
    /// overlap.
    /// </summary>
    public void PlayToggle(bool state) => Start(state ? ToggleOnSource : ToggleOffSource);

    public void PlaySlider(bool state)
    {
        // A slider that is being dragged may call this many times in a row; while either slider
        // sound plays, further calls are dropped.
        if (!IsPlaying(SliderDownSource) && !IsPlaying(SliderUpSource))
            Start(state ? SliderDownSource : SliderUpSource);
    }

    public void PlayKaching() => PlayAlone(KachingSource);

    public void PlayFinish() => PlayAlone(FinishSource);

    public void PlayStar() => PlayAlone(StarSource);

    public void PlayBeep() => PlayAlone(BeepSource);

    /// <summary>Plays the sound of a blow in a derby: bright if the player has landed it, dull if he has taken it.</summary>
    public void PlayBlow(bool isLanded) => Start(isLanded ? LandedSource : TakenSource);

    public void PlayPaint() => PlayAlone(PaintSource);

    public void PlayError() => PlayAlone(ErrorSource);

    public void PlayLose() => PlayAlone(LoseSource);

    public void PlayTrophy() => PlayAlone(TrophySource);

    /// <summary>Plays the upgrade sounds in turn, so that several upgrades in a row don't sound alike.</summary>
    public void PlayUpgradeSound()
    {
        // A dropped request leaves u unchanged, so no sound of the series is skipped.
        if (UpgradeSoundSources.Count == 0 || UpgradeSoundSources.Exists(IsPlaying))
            return;
        // u may equal the count after the last sound: with three sounds it goes 0, 1, 2, then 3,
        // which becomes 0 here before it is used as an index.
        if (u >= UpgradeSoundSources.Count)
            u = 0;
        UpgradeSoundSources[u++].Play();
    }

    /// <summary>
    /// A source that doesn't exist counts as silent, so it never blocks another sound.
    /// </summary>
    static bool IsPlaying(AudioSource? source) => source != null && source!.IsPlaying;

    /// <summary>
    /// Drops the request while this same source is playing, instead of restarting it; other sources
    /// don't matter.
    /// </summary>
    static void PlayAlone(AudioSource? source)
    {
        if (!IsPlaying(source))
            Start(source);
    }

    static void Start(AudioSource? source)
    {
        if (source != null)
            source!.Play();
    }
}
