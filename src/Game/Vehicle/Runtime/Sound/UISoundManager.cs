/*
 * Builds the sources for the interface's sounds in the first frame and then starts them on
 * request. Until that frame has run, the source fields are null and the upgrade list is empty
 * unless something else fills them, and the play methods then do nothing. Requests pass through
 * IsPlaying, which drops one whose sound is still running, and Start, which tolerates a missing
 * source. Toggles skip that check, while navigation and slider sounds also give way to other
 * sources.
 */
namespace Vostrane.Game;

/// <summary>The sounds of the interface, each from a source of its own so that none cuts another off.</summary>
public class UISoundManager : BaseComponent
{
    /// <summary>Seconds after a scene load in which opening menus is silent.</summary>
    const float QuietStart = 1;

    public string UIMixer = "Interface";
    public AudioSource? NavigationSoundSource;
    public List<AudioSource> UpgradeSoundSources = [];
    public AudioSource? KachingSource;
    public AudioSource? StarSource;
    public AudioSource? TrophySource;
    public AudioSource? ToggleOnSource;
    public AudioSource? ToggleOffSource;
    public AudioSource? SliderDownSource;
    public AudioSource? SliderUpSource;
    public AudioSource? ErrorSource;
    public AudioSource? LoseSource;
    public AudioSource? FinishSource;
    public AudioSource? BeepSource;
    public AudioSource? PaintSource;

    /// <summary>The next upgrade sound.</summary>
    public int u;

    /// <summary>
    /// The order of the upgrade names is the order in which PlayUpgradeSound cycles through them.
    /// </summary>
    protected override void OnFirstFrame()
    {
        NavigationSoundSource = Make("navigation");
        foreach (string upgrade in (ReadOnlySpan<string>)["upgrade1", "upgrade2", "upgrade3"])
            UpgradeSoundSources.Add(Make(upgrade));
        KachingSource = Make("kaching");
        StarSource = Make("star");
        TrophySource = Make("trophy");
        ErrorSource = Make("error");
        LoseSource = Make("lose");
        FinishSource = Make("finish");
        ToggleOnSource = Make("toggleOn");
        ToggleOffSource = Make("toggleOff");
        SliderDownSource = Make("sliderDown");
        SliderUpSource = Make("sliderUp");
        BeepSource = Make("beep");
        PaintSource = Make("paint");
    }

    /// <summary>
    /// UIMixer is read here, so changing it after the first frame doesn't move existing sources to
    /// another group.
    /// </summary>
    AudioSource Make(string sound)
    {
        AudioSource source = new GameObject(sound, Object).Add<AudioSource>();
        (source.Clip, source.Group) = (SoundBank.Load("Interface/" + sound), UIMixer);
        return source;
    }

    /// <summary>
    /// The navigation sound yields to error, finish, star and lose sounds, so a menu that opens
    /// together with one of them adds no second sound.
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
    /// Quick switching is heard each time, because this doesn't wait for an earlier toggle sound to
    /// end.
    /// </summary>
    public void PlayToggle(bool state) => Start(state ? ToggleOnSource : ToggleOffSource);

    /// <summary>
    /// A dragged slider can call this many times in a row; both directions share one check, so a
    /// new sound starts only once neither is playing.
    /// </summary>
    public void PlaySlider(bool state)
    {
        if (!IsPlaying(SliderDownSource) && !IsPlaying(SliderUpSource))
            Start(state ? SliderDownSource : SliderUpSource);
    }

    public void PlayKaching() => PlayAlone(KachingSource);

    public void PlayFinish() => PlayAlone(FinishSource);

    public void PlayStar() => PlayAlone(StarSource);

    public void PlayBeep() => PlayAlone(BeepSource);

    public void PlayPaint() => PlayAlone(PaintSource);

    public void PlayError() => PlayAlone(ErrorSource);

    public void PlayLose() => PlayAlone(LoseSource);

    public void PlayTrophy() => PlayAlone(TrophySource);

    /// <summary>Takes turns, so that several upgrades in a row don't sound alike.</summary>
    public void PlayUpgradeSound()
    {
        if (UpgradeSoundSources.Count == 0 || UpgradeSoundSources.Exists(IsPlaying))
            return;
        // The index is wrapped before use, not after: with three sounds, u runs 0, 1, 2, is left
        // at 3, and the next call resets it to 0. A request dropped above doesn't advance it.
        if (u >= UpgradeSoundSources.Count)
            u = 0;
        UpgradeSoundSources[u++].Play();
    }

    /// <summary>
    /// A missing source counts as not playing, so it never blocks another sound.
    /// </summary>
    static bool IsPlaying(AudioSource? source) => source != null && source!.IsPlaying;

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
