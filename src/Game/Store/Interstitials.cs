namespace Vostrane.Game;

/// <summary>
/// Adverts that appear between two screens, if there is a provider. Newcomers and players who have bought something never see
/// any, and there is always a pause between two.
/// </summary>
public sealed class Interstitials(Banner adverts)
{
    /// <summary>
    /// Pause: least time in seconds between two interstitial adverts. Grace: length of an advert-free period in seconds.
    /// </summary>
    const float Pause = 120;
    const float Grace = 300;

    /// <summary>Number of adverts after which the player is offered an advert-free period.</summary>
    const int AdvertsToOffer = 4;

    /// <summary>Key of the stored setting that tells whether the first advert-free period has been used.</summary>
    const string HadFirstGrace = "completedInitialAdGrace";

    /// <summary>Value of Clock.RealTime, in seconds, from which on the next interstitial advert may appear.</summary>
    double next;

    int shown;

    /// <summary>Raised when the player may be offered an advert-free period for watching an advert.</summary>
    public static event Action? GraceOffered;

    public void BeginGrace() => next = Clock.RealTime + Grace;

    /// <summary>Gives the player an advert-free period when adverts first become available.</summary>
    public void Begin()
    {
        if (Preferences.GetBool(HadFirstGrace))
            return;
        Preferences.SetBool(HadFirstGrace, true);
        BeginGrace();
    }

    /// <summary>Goes on to the next screen, after an advert if one is due.</summary>
    public void ShowBefore(Action open)
    {
        if (
            adverts.Provider is not { } provider
            || NativeManager.playerData.adsd == 1
            || Session.Current.ftueActive
            || adverts.OffersVideo
            || Clock.RealTime < next
        )
        {
            open();
            return;
        }
        next = Clock.RealTime + Pause;
        Analytics.DesignEvent("Ad:Intersitital");
        provider.Show(
            false,
            () =>
            {
                open();
                if (++shown % AdvertsToOffer == 0)
                    GraceOffered?.Invoke();
            }
        );
    }
}
