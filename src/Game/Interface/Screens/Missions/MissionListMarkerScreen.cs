using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Opens while the player's vehicle stands at the marker for the level's mission list. Shows how many missions of each kind
/// are done, and a button to the list.
/// </summary>
sealed class MissionListMarkerScreen : Screen
{
    /// <summary>Texts with the number of missions done, one for each kind of mission.</summary>
    readonly Text[] counts;

    public MissionListMarkerScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().TakesKeys = false;
        GameObject window = root.AddPanel(T("LevelMissions"));
        window.Get<RectArea>()!.Pin(0, 0.5f, right: 24).Wide(Room.Medium);
        window.Add<Appear>();
        counts = [.. MissionKind.All.Select(kind => window.AddFact(T(kind.Tab), ""))];
        Button open = window.AddButton(T("SelectMission"), GoToList, ButtonKind.Main, "map");
        open.For(Keys.StartMission, "LS");
        root.Add<StartKeyWatcher>().Act = GoToList;
    }

    public override void Refresh()
    {
        MissionSelectionManager missions = Ui.Get<MissionSelectionManager>()!;
        for (int kind = 0; kind < counts.Length; kind++)
        {
            MissionOffer[] offers =
            [
                .. missions
                    .OffersOf(LevelList.Current.Number - 1, MissionKind.All[kind])
                    .Select(static entry => entry.Offer),
            ];
            counts[kind].Object.Parent!.Active = offers.Length > 0;
            counts[kind].Content = $"{offers.Count(static offer => offer.IsDone)}/{offers.Length}";
        }
    }

    void GoToList()
    {
        Ui.Leave(Root);
        Ui.Pause.PauseGame(true);
        Ui.SetLastMenu((int)MenusEnum.InGameUI);
        Ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
    }
}
