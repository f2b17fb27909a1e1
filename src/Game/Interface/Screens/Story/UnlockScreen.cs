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
            Show(
                mission.characterName,
                mission.rarePartsPrice,
                MoneyManager.Instance!.RareParts >= mission.rarePartsPrice
            );
    }

    void Show(string who, int parts, bool isEnough)
    {
        name.Content = T(who);
        price.Content = Amounts.Amount(parts, Currency.RareParts);
        question.Content = T(isEnough ? "UnlockMission" : "NotEnoughRarePartsForMission");
        pay.Object.Active = isEnough;
    }

    public override IEnumerable<string> Looks()
    {
        Show("StoryMarta", 12, false);
        pay.Object.Active = true;
        yield return "";
    }
}
