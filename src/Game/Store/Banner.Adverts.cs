using System.Collections;

namespace Vostrane.Game;

/// <summary>Adverts that are watched by choice and pay points. As long as nobody provides any, nothing in the game speaks of them.</summary>
public partial class Banner
{
    /// <summary>Finished events after which the result offers an advert.</summary>
    const int EventsToOffer = 3;

    /// <summary>Seconds of real time until the next advert is there; the first one is there at once.</summary>
    const float LoadingTime = 300;

    /// <summary>Points that an advert pays which was not offered for a mission.</summary>
    public const int UsualReward = 1000;

    /// <summary>The source of adverts; null where there is none.</summary>
    public IAdverts? Provider { get; set; }

    /// <summary>Full-screen adverts that open between two screens, without the player asking for them.</summary>
    public Interstitials Interstitials => field ??= new(this);

    /// <summary>The player lets adverts go by what he does.</summary>
    public bool trackingConsent { get; private set; }

    /// <summary>Finished events since the last advert.</summary>
    int adCounter;

    /// <summary>Points that the next advert pays.</summary>
    public int videoReward = UsualReward;

    /// <summary>The advert was offered as a part of a mission's reward.</summary>
    public bool specialReward;

    /// <summary>The next advert buys a time without those that come unasked, instead of points.</summary>
    bool graceVideo;

    /// <summary>The result of this event offers an advert, which is enough.</summary>
    public bool OffersVideo => adCounter == EventsToOffer;

    /// <summary>An advert is there to be watched.</summary>
    public bool IsVideoLoaded { get; private set; }

    bool isLoading;

    /// <summary>Adverts that come unasked stay away for good: the player has paid for something. He may still watch some by choice.</summary>
    public void DisableAds() => NativeManager.playerData.adsd = 1;

    /// <summary>Starts the adverts by the player's answer; they may be started again after another.</summary>
    public void Initialize(bool consent)
    {
        trackingConsent = consent;
        Analytics.DesignEvent($"AdConsent:{consent}");
        if (Provider is null)
            return;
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

    /// <summary>The result of an event offers an advert, or no longer.</summary>
    public static event Action<bool>? Offered;

    /// <summary>Counts a finished event; from the third on its result offers an advert.</summary>
    public void IterateAdCounter()
    {
        adCounter++;
        Offered?.Invoke(adCounter >= EventsToOffer && IsVideoLoaded);
    }

    /// <summary>Shows an advert if one is there.</summary>
    /// <param name="grace">It pays with a time without adverts instead of points.</param>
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

    /// <summary>Pays after an advert what was promised, without the income multiplier.</summary>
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
