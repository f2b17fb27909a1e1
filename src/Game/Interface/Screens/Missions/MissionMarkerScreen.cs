/*
 * Fills a panel with the facts of the chosen offer on each refresh, and sends both the button and
 * the watched key to one method, which closes the screen and passes the offer on to be started.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Opens while the player's vehicle stands in a mission's marker. The player can still drive on; one key starts the mission.
/// </summary>
sealed class MissionMarkerScreen : Screen
{
    readonly MissionPanel panel;
    /// <summary>
    /// Only picks the sample that Looks shows, a race or a crawl; Refresh goes by the chosen offer
    /// instead.
    /// </summary>
    readonly bool rivals;

    public MissionMarkerScreen(GameObject root, UIManager ui, bool rivals)
        : base(root, ui)
    {
        this.rivals = rivals;
        root.Add<CanvasGroup>().TakesKeys = false;
        GameObject window = root.AddPanel();
        window.Get<RectArea>()!.Pin(0, 0.5f, right: 24).Wide(Room.Medium);
        window.Add<Appear>();
        panel = new(window, ui) { SellsUpgrades = false };
        Button start = window.AddButton(T("StartMission"), Begin, ButtonKind.Main, "play");
        start.For(Keys.StartMission, "LS");
        root.Add<StartKeyWatcher>().Act = Begin;
    }

    public override void Refresh()
    {
        // With no offer chosen, the panel keeps its previous content.
        if (Ui.Get<MissionSelectionManager>()!.ChosenOffer is { } offer)
            panel.Show(offer, offer.Title);
    }

    void Begin()
    {
        Ui.Leave(Root);
        // Runs StartChosen at once for a missing offer or one without rivals; otherwise the
        // workshop's difficulty check receives it.
        Ui.MissionStart.WarnBefore(
            Ui.Get<MissionSelectionManager>()!.ChosenOffer,
            Ui.RunOutcome.StartChosen
        );
    }

    public override IEnumerable<string> Looks()
    {
        panel.ShowSample(rivals);
        yield return "";
    }
}
