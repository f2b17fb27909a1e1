using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// The main menu's button for the day's event: it shows the level's image and the kind of event. Who has driven it finds its vehicle
/// there, which is for sale at a lower price until tomorrow, unless he owns it.
/// </summary>
sealed class DailyCard
{
    public Button DailyButton { get; }
    readonly Text DailyButtonLine;
    readonly Picture DailyButtonLevel;

    /// <summary>The icon of the event's kind, shown while the event is open.</summary>
    readonly Picture DailyButtonImage;
    readonly UIManager ui;

    public DailyCard(GameObject parent, UIManager ui)
    {
        this.ui = ui;
        DailyButton = parent
            .AddCard(
                Sprites.At("Interface/LevelForest"),
                T("DailyEvent"),
                " ",
                ui.DailyVisit.SetUpDailyRaceMenu
            )
            .Wide(Room.Medium);
        DailyButtonLine = DailyButton.Object.GetAllInChildren<Text>(true)[1];
        DailyButtonLevel = DailyButton.GetInChildren<Picture>(true)!;
        DailyButtonImage = DailyButton.Object.AddIcon("flag", Tone.Accent);
        DailyButtonImage.Area.Pin(1, 0, right: -20, down: 18);
    }

    public void Refresh()
    {
        DailyButton.Object.Active = DailyEvent.Current.initedDaily;
        if (!DailyEvent.Current.initedDaily)
            return;
        bool isOnline = BackendLogin.Instance.LoggedIn;
        bool isOpen = DailyEvent.Current.dailyRacePending && isOnline;
        DailyRaceInfoShort today = DailyEvent.Current.currentDailyRaceInfo!;
        int price = today.IsOwned ? 0 : DailyOffer.For(today.preset, null).Points;
        DailyButton.Interactable = isOnline && (isOpen || price > 0);
        DailyButtonImage.Object.Active = isOpen;
        DailyButtonImage.Sprite = Sprite.Icon(DailyScreen.Kinds[today.dailyMissionType].Icon);
        DailyButtonLevel.Sprite = MissionPanel.PictureOf(today.dailyMissionLevel);
        DailyButtonLine.Content =
            !isOnline ? "OFFLINE"
            : !isOpen
                ? price > 0
                        ? $"{today.preset.vehicleName}: {Amounts.Amount(price, Currency.Points)}"
                    : T("AvailableIn")
            : $"{MissionSelectionManager.GetLevelName(today.dailyMissionLevel)}: "
                + (
                    ui.Get<MissionSelectionManager>()!.DailyMission is var (mission, _)
                        ? MissionPanel.RewardOf(mission)
                        : today.presetName
                );
    }

    /// <summary>Shows the card with its longest contents, for screenshots that check the layout.</summary>
    public void ShowSample()
    {
        DailyButton.Object.Active = true;
        DailyButtonLine.Content = T("AvailableIn");
    }
}
