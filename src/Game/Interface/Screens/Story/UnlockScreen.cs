/*
 * Builds the dialog once with empty texts and fills it later from the mission that
 * SpecialMissionManager offers. Refresh passes the price and the player's rare parts to Show,
 * which chooses the wording and whether paying is possible. The buttons lead back to Story, to
 * Leave or to Pay.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Asks whether the player wants to unlock a story mission for rare parts.</summary>
sealed class UnlockScreen : Screen
{
    readonly Text name;
    readonly Text question;
    readonly Text price;
    readonly Button pay;

    public UnlockScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        name = panel.AddText(" ", TextStyle.Heading);
        question = panel.AddParagraph("", Tone.Normal);
        price = panel.AddText("", TextStyle.Title);
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        row.Object.AddButton(T("StoryNotNow"), ui.Story.Leave).IsBack = true;
        pay = row.Object.AddButton(T("StoryPay"), ui.Story.Pay, ButtonKind.Main, "lock");
        pay.IsFirst = true;
    }

    public override void Refresh()
    {
        if (SpecialMissionManager.Offered is { } mission)
            Show(mission.characterName, MoneyManager.Instance!.RareParts, mission.rarePartsPrice);
    }

    /// <summary>Shows the price of a character's mission, beside the rare parts that the player has.</summary>
    void Show(string who, int has, int parts)
    {
        // Exactly the price is enough: 12 of 12 shows the plain price and the pay button, while 10
        // of 12 puts "10 / " before the price and hides the button.
        bool isEnough = has >= parts;
        name.Content = T(who);
        price.Content = isEnough
            ? Amounts.Amount(parts, Currency.RareParts)
            : $"{has} / {Amounts.Amount(parts, Currency.RareParts)}";
        question.Content = T(isEnough ? "UnlockMission" : "NotEnoughRarePartsForMission");
        pay.Object.Active = isEnough;
    }

    public override IEnumerable<string> Looks()
    {
        Show("StoryMarta", 10, 12);
        // Show has just hidden the button, as 10 is less than 12; the sample shows it together
        // with the longer price.
        pay.Object.Active = true;
        yield return "";
    }
}
