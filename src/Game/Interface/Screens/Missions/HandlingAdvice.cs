using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// A button that switches on the handling help, for a player who has lost a race because he slid off the road. Whoever has left
/// it alone twice isn't asked again.
/// </summary>
sealed class HandlingAdvice
{
    /// <summary>Seconds that a race must have cost the player off the road.</summary>
    const float Many = 5;

    /// <summary>How often the help is offered, and the stored number of times that it was.</summary>
    const int Offers = 2;
    const string Offered = "handlingHelpOffers";

    readonly Button help;
    readonly Text thanks;

    /// <summary>The buttons below the offer; the first one starts the race again.</summary>
    Button[] below = [];

    public HandlingAdvice(GameObject panel)
    {
        help = panel.AddButton(T("CatchMySlides"), SwitchOn, icon: "wheel");
        thanks = panel.AddParagraph(T("CatchesSlides"), Tone.Good);
        // The way up ends here: it would otherwise go round to the buttons at the bottom, and lead out of the level.
        help.Above = help.Object;
        Hide();
    }

    /// <summary>
    /// Connects the offer with the buttons below it: the up key leads from each of them to the offer. When the help is on, the
    /// focus moves to the button that starts the race again.
    /// </summary>
    public void PlaceAbove(Button again, params ReadOnlySpan<Button> others) =>
        below = [again, .. others];

    public void Hide() => help.Object.Active = thanks.Object.Active = false;

    public bool IsShown => help.Object.Active;

    /// <summary>Offers the help if what cost the player most in a race was to leave its road, or hides the offer.</summary>
    public void Show((Setback What, float Seconds)? lostBy)
    {
        Hide();
        int offered = Preferences.GetInt(Offered);
        if (
            lostBy is not (Setback.BesideTheRoad or Setback.PutBack, >= Many)
            || SettingsDataManager.arcaderOn.Value
            || offered >= Offers
        )
            return;
        Preferences.SetInt(Offered, offered + 1);
        help.Object.Active = true;
        foreach (Button way in below)
            way.Above = help.Object;
    }

    void SwitchOn()
    {
        SettingsDataManager.arcaderOn.Value = true;
        // A player who switches the help off again has decided.
        Preferences.SetInt(Offered, Offers);
        (help.Object.Active, thanks.Object.Active) = (false, true);
        if (Input.KeysWereLast)
            below.FirstOrDefault().Living()?.Focus();
    }

    /// <summary>Shows the offer, to check the layout.</summary>
    public void ShowSample() => help.Object.Active = true;
}
