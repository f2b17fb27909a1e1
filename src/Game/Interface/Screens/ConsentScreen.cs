using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Asks the player whether adverts may use data about him.</summary>
sealed class ConsentScreen : Screen
{
    public ConsentScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("ConsentTitle"), T("ConsentBody"), Room.Large);
        Row answers = panel.AddRow("Buttons");
        if (Links.Has("Privacy"))
            answers.Object.AddButton(T("Privacy"), ui.Support.GoToPrivacyPolicy, ButtonKind.Plain);
        answers.Object.AddSpace();
        Button no = answers
            .Object.AddButton(T("ConsentNo"), ui.AdConsent.DenyConsent)
            .Wide(Room.Small);
        (no.IsBack, no.IsFirst) = (true, true);
        answers
            .Object.AddButton(T("ConsentYes"), ui.AdConsent.GiveConsent, icon: "check")
            .Wide(Room.Small);
    }
}
