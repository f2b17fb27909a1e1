namespace Vostrane.Game;

/// <summary>
/// Adverts that come between two screens, where somebody provides any: never to newcomers, never soon after another, and
/// never to whoever has bought something in the store.
/// </summary>
public sealed class Interstitials(Banner adverts)
{
    /// <summary>Seconds from one advert to the next, and those without any that a player is given.</summary>
    const float Pause = 120;
    const float Grace = 300;

    /// <summary>The number of adverts after which the player is offered a time without them.</summary>
    const int AdvertsToOffer = 4;

    /// <summary>The preference that holds whether the first time without adverts has been given.</summary>
    const string HadFirstGrace = "completedInitialAdGrace";

    /// <summary>The real time from which on the next advert may come.</summary>
    double next;

    int shown;

    /// <summary>The player may be offered a time without adverts for watching one.</summary>
    public static event Action? GraceOffered;

    public void BeginGrace() => next = Clock.RealTime + Grace;

    /// <summary>Starts a new player with a time without adverts.</summary>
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
