/*
 * Fills roots handed in by the caller with either the information menu or the consent question.
 * The class keeps no state: whatever is needed after building is held by the buttons' actions and
 * the WhenShown action. Both windows work with the same AdConsent object, as the menu's advert
 * button asks for consent and the question's two answers deny or give it.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>What there is to know about the game: records, credits, its pages outside, and the question about adverts.</summary>
static class InformationScreens
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject side = root.AddSide();
        side.AddText(T("Information"), TextStyle.Title);
        side.AddGap();
        Button records = Add(
            "Leaderboards",
            "trophy",
            () => ui.ShowModalEnum(ModalsEnum.LeaderboardsModal)
        );
        records.IsFirst = true;
        Add("Credits", "music", () => ui.ShowLargeInfoModalWithGetText("SongCredit"));
        Button privacy = Add("AdvertsAndData", "lock", ui.AdConsent.AskForConsent);
        AddPage("Website", "globe", ui.Support.GoToWebsite);
        AddPage("Privacy", "info", ui.Support.GoToPrivacyPolicy);
        AddPage("Store", "star", ui.Support.RateAndReview);
        if (Links.Has("Facebook"))
            Add("LikeGame", "people", ui.Support.GoToFacebookToLike);
        AddPage("Support", "pin", ui.Support.ContactSupport);
        side.AddGap();
        Add("KeyBack", "back", () => ui.ShowMenuEnum(MenusEnum.MainMenu)).IsBack = true;
        // Reads the flag each time the action runs instead of once while building, so the button
        // can follow a change in the consent state. The lambda keeps the button reachable without
        // a field.
        root.Add<WhenShown>().Act = () =>
            privacy.Object.Active = ui.AdConsent.shouldPrivacyButtonBeEnabled;
        root.AddMenuKeys();

        Button Add(string id, string icon, Action act) => side.AddItem(T(id), icon, act);

        // For example, "Store" must exist in Links and also names the label; if the link is
        // missing, no button is made.
        void AddPage(string id, string icon, Action act)
        {
            if (Links.Has(id))
                Add(id, icon, act);
        }
    }

    public static void Consent(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("ConsentTitle"), T("ConsentBody"), Room.Large);
        Row answers = panel.AddRow("Buttons");
        if (Links.Has("Privacy"))
            answers.Object.AddButton(T("Privacy"), ui.Support.GoToPrivacyPolicy, ButtonKind.Plain);
        answers.Object.AddSpace();
        // Refusing is marked as both the Back button and the first one, so going back from the
        // question counts as a no. Moving these marks to the other answer would turn going back
        // into consent.
        Button no = answers
            .Object.AddButton(T("ConsentNo"), ui.AdConsent.DenyConsent)
            .Wide(Room.Small);
        (no.IsBack, no.IsFirst) = (true, true);
        answers
            .Object.AddButton(T("ConsentYes"), ui.AdConsent.GiveConsent, icon: "check")
            .Wide(Room.Small);
    }
}
