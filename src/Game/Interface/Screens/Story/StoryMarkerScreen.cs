using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Opens while the player's vehicle stands at the marker of a character who asks for help. The player can drive on, or press
/// a key to hear the request.
/// </summary>
sealed class StoryMarkerScreen : Screen
{
    readonly Text name;
    readonly Text call;
    readonly Text price;
    readonly RectArea card;

    public StoryMarkerScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().TakesKeys = false;
        GameObject window = root.AddPanel();
        card = window.Get<RectArea>()!;
        Place(false);
        card.Wide(Room.Medium);
        window.Add<Appear>();
        name = window.AddText(" ", TextStyle.Heading, Tone.Accent);
        call = window.AddParagraph(" ", Tone.Normal);
        price = window.AddParagraph("", Tone.Normal);
        Button talk = window.AddButton(
            T("StoryListen"),
            ui.Story.Listen,
            ButtonKind.Main,
            "people"
        );
        talk.For(Keys.StartMission, "LS");
        root.Add<StartKeyWatcher>().Act = ui.Story.Listen;
    }

    /// <summary>
    /// Puts the card into the lower left corner, where it covers nobody who stands beside the vehicle, or above the controls for
    /// fingers there.
    /// </summary>
    void Place(bool abovePedals) =>
        card.Pin(0, abovePedals ? 0.5f : 1, card.Size.X, card.Size.Y, 24, abovePedals ? 0 : -24);

    protected override void Open()
    {
        Place(Ui.controlUIManager is { ShowsPedals: true });
        Refresh();
    }

    /// <summary>Shows which character asks the player for help, and the mission's price unless it has been paid.</summary>
    public override void Refresh()
    {
        if (SpecialMissionManager.Offered is not { } mission)
            return;
        // He calls out only to somebody whom he doesn't know yet.
        bool isNew = mission is { Stage: 0, Failures: 0 };
        Show(
            mission.characterName,
            isNew ? mission.characterName + "Calls" : mission.backendId,
            mission.rarePartsPrice
        );
        // The first drives are paid for without a word.
        price.Object.Active = AccountNews.KnowsRareParts && !SpecialMissionManager.IsPaid(mission);
    }

    void Show(string who, string words, int parts)
    {
        (name.Content, call.Content) = (T(who), T(words));
        string owned = T("YouHave", MoneyManager.Instance.Living()?.RareParts ?? 0);
        price.Content =
            $"{T("NameRareParts")}: {Amounts.Amount(parts, Currency.RareParts)}. {owned}";
    }

    public override IEnumerable<string> Looks()
    {
        Show("StoryMarta", "StoryMartaCalls", 12);
        yield return "";
    }
}
