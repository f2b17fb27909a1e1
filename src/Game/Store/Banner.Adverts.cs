using System.Collections;

namespace Vostrane.Game;

/// <summary>Adverts that the player chooses to watch for points. Without a provider, the game never mentions them.</summary>
public partial class Banner
{
    /// <summary>Number of completed missions after which the result screen offers an advert.</summary>
    const int EventsToOffer = 3;

    /// <summary>Seconds of real time from an advert until the next one can be watched. The first is ready at once.</summary>
    const float LoadingTime = 300;

    /// <summary>Points for watching an advert that wasn't offered with a mission.</summary>
    public const int UsualReward = 1000;

    /// <summary>The provider of adverts; null if there is none.</summary>
    public IAdverts? Provider { get; set; }

    /// <summary>Full-screen adverts that open between two screens, without the player asking for them.</summary>
    public Interstitials Interstitials => field ??= new(this);

    /// <summary>Missions completed since the player last chose to watch an advert.</summary>
    int adCounter;

    /// <summary>Points that the next advert pays.</summary>
    public int videoReward = UsualReward;

    /// <summary>True if the advert was offered as part of a mission's reward.</summary>
    public bool specialReward;

    /// <summary>True if the next advert is rewarded with some time without interstitial adverts instead of points.</summary>
    bool graceVideo;

    /// <summary>
    /// True only right after the third completed mission, when the result screen starts to offer an advert. No interstitial
    /// advert is shown then.
    /// </summary>
    public bool OffersVideo => adCounter == EventsToOffer;

    /// <summary>Whether an advert is ready to be watched.</summary>
    public bool IsVideoLoaded { get; private set; }

    bool isLoading;

    /// <summary>
    /// Turns interstitial adverts off for good, because the player has bought something. He may still choose to watch adverts
    /// for points.
    /// </summary>
    public void DisableAds() => NativeManager.playerData.TurnOffAdverts();

    /// <summary>
    /// Makes adverts available, if there is a provider. <c>consent</c> is the player's answer about personalised adverts;
    /// call this again when he changes it.
    /// </summary>
    public void Initialize(bool consent)
    {
        Analytics.DesignEvent($"AdConsent:{consent}");
        if (Provider is null)
            return;
        Provider.Begin(consent);
        IsVideoLoaded |= !isLoading;
        Interstitials.Begin();
    }

    /// <summary>Loads the next advert, unless one is ready.</summary>
    void CacheVid()
    {
        if (!IsVideoLoaded && !isLoading)
            StartRoutine(LoadVideo());
    }

    IEnumerator LoadVideo()
    {
        isLoading = true;
        yield return Wait.RealSeconds(LoadingTime);
        isLoading = false;
        IsVideoLoaded = true;
    }

    /// <summary>
    /// Raised after each completed mission, with true if the result screen should offer an advert. Also raised when an advert
    /// begins, with false.
    /// </summary>
    public static event Action<bool>? Offered;

    /// <summary>Counts a completed mission. From the third on, the result screen offers an advert.</summary>
    public void IterateAdCounter()
    {
        adCounter++;
        Offered?.Invoke(adCounter >= EventsToOffer && IsVideoLoaded);
    }

    /// <summary>Shows an advert if one is ready.</summary>
    /// <param name="grace">True if the reward is some time without interstitial adverts instead of points.</param>
    public void ShowVideo(bool grace = false)
    {
        (adCounter, graceVideo) = (0, grace);
        if (!IsVideoLoaded)
        {
            Log.Detail($"Video is not ready");
            CacheVid();
            return;
        }
        IsVideoLoaded = false;
        string kind =
            grace ? "grace"
            : specialReward ? "special"
            : "normal";
        Analytics.DesignEvent($"Ad:RewardedVideo:{kind}");
        Offered?.Invoke(false);
        Provider!.Show(true, OnRewardedVideoClosed);
    }

    /// <summary>
    /// Gives the player his reward after an advert: some time without interstitial adverts, or points. The income multiplier
    /// doesn't raise these points.
    /// </summary>
    void OnRewardedVideoClosed()
    {
        CacheVid();
        if (graceVideo)
        {
            Interstitials.BeginGrace();
            return;
        }
        MoneyManager
            .Instance.Living()
            ?.SubtractMoney(
                -videoReward,
                "reward",
                specialReward ? "VideoRewardSpecial" : "VideoReward"
            );
        specialReward = false;
        UISoundManager.Current.Living()?.PlayStar();
        Notices.Current?.TellPoints(videoReward);
    }
}
