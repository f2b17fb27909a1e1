/*
 * Builds a side menu of records, credits and outside pages once, in the constructor, and leaves
 * out pages for which Links has no entry. Afterwards Refresh changes only whether the privacy
 * button is visible.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The page about the game: records, credits, links, and the consent for adverts.</summary>
sealed class InformationScreen : Screen
{
    readonly GameObject side;
    readonly Button privacy;

    public InformationScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        side = root.AddSide();
        side.AddText(T("Information"), TextStyle.Title);
        side.AddText("", TextStyle.Body, Tone.Quiet).Object.Add<AppBuildTextSetter>();
        side.AddGap();
        Add(
            "Leaderboards",
            "trophy",
            () => ui.ShowModalEnum(ModalsEnum.LeaderboardsModal)
        ).IsFirst = true;
        Add("Credits", "music", ui.ShowCredits);
        privacy = Add("AdvertsAndData", "lock", ui.AdConsent.AskForConsent);
        AddPage("Website", "globe", ui.Support.GoToWebsite);
        AddPage("Privacy", "info", ui.Support.GoToPrivacyPolicy);
        AddPage("Store", "star", ui.Support.RateAndReview);
        // Does not go through AddPage, because the link's id (Facebook) and the label's id
        // (LikeGame) differ here.
        if (Links.Has("Facebook"))
            Add("LikeGame", "people", ui.Support.GoToFacebookToLike);
        AddPage("Support", "pin", ui.Support.ContactSupport);
        side.AddGap();
        Add("KeyBack", "back", () => ui.ShowMenuEnum(MenusEnum.MainMenu)).IsBack = true;
        root.AddMenuKeys();
    }

    Button Add(string id, string icon, Action act) => side.AddItem(T(id), icon, act);

    /// <summary>
    /// One id serves as both the key in Links and the label's id. The check runs only during
    /// construction, so a link that turns up later adds no button to an existing screen.
    /// </summary>
    void AddPage(string id, string icon, Action act)
    {
        if (Links.Has(id))
            Add(id, icon, act);
    }

    public override void Refresh() =>
        privacy.Object.Active = Ui.AdConsent.shouldPrivacyButtonBeEnabled;
}
