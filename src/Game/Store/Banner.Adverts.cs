using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Adverts that are watched by choice and pay points; none ever comes unasked. As long as nobody provides any, nothing in the
/// game speaks of them.
/// </summary>
public partial class Banner
{
    /// <summary>Finished events after which the result offers an advert.</summary>
    const int EventsToOffer = 3;

    /// <summary>Seconds of real time until the next advert is there; the first one is there at once.</summary>
    const float LoadingTime = 300;

    /// <summary>Points that an advert pays which was not offered for a mission.</summary>
    public const int UsualReward = 1000;

    /// <summary>Shows an advert and calls back when it is over; null while nobody provides any.</summary>
    public Action<Action>? Provider { get; set; }

    /// <summary>Adverts may go by what the player does.</summary>
    public bool trackingConsent { get; private set; }

    /// <summary>Finished events since the last advert.</summary>
    int adCounter;

    /// <summary>Points that the next advert pays.</summary>
    public int videoReward = UsualReward;

    /// <summary>The advert was offered as a part of a mission's reward.</summary>
    public bool specialReward;

    /// <summary>An advert is there to be watched.</summary>
    public bool IsVideoLoaded { get; private set; }

    bool isLoading;

    /// <summary>Starts the adverts by the player's answer; they may be started again after another.</summary>
    public void Initialize(bool consent)
    {
        trackingConsent = consent;
        Analytics.DesignEvent($"AdConsent:{consent}");
        IsVideoLoaded |= Provider is not null && !isLoading;
    }

    /// <summary>Has the next advert brought, unless one is there.</summary>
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
    public void ShowVideo()
    {
        adCounter = 0;
        if (!IsVideoLoaded)
        {
            Log.Detail($"Video is not ready");
            CacheVid();
            return;
        }
        IsVideoLoaded = false;
        Analytics.DesignEvent($"Ad:RewardedVideo:{(specialReward ? "special" : "normal")}");
        Offered?.Invoke(false);
        Provider!(OnRewardedVideoClosed);
    }

    /// <summary>The advert is over: pays what was promised, without the income multiplier.</summary>
    void OnRewardedVideoClosed()
    {
        CacheVid();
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
