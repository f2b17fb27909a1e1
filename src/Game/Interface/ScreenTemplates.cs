namespace Vostrane.Game;

/// <summary>How each menu and modal is put together, by name. A screen is a file that composes pieces below an empty object.</summary>
public static partial class ScreenTemplates
{
    static readonly Dictionary<string, Action<GameObject, UIManager>> builders = new()
    {
        ["MainMenu"] = MainMenuScreen.Build,
        ["CarSelectionMenu"] = CarSelectionScreen.Build,
        ["Suspension"] = SuspensionScreen.Build,
        ["VehicleSetupMenu"] = TuningScreen.Build,
        ["CarModMenu"] = WorkshopScreen.Build,
        ["ColorModal"] = PaintScreen.Build,
        ["VehicleShopCategories"] = ShopCategoriesScreen.Build,
        ["VehicleShop"] = ShopScreen.Build,
        ["SellVehicle"] = PurchaseScreens.Sell,
        ["CarVisualModMenu"] = PartsScreen.Build,
        ["WheelModMenu"] = WheelsScreen.Build,
        ["UpgradeConfirmModal"] = UpgradeConfirmModal.Build,
        ["ProjectVehicle"] = ProjectScreen.Build,
        ["LevelSelectionMenu"] = LevelSelectionScreen.Build,
        ["LoadingPanel"] = LoadingScreen.Build,
        ["InGameUI"] = DrivingScreen.Build,
        ["PauseMenu"] = static (root, ui) => new PauseScreen(root, ui),
        ["DailyRace"] = DailyScreen.Build,
        ["DailyMissionInfoModal"] = DailyScreen.Explain,
        ["DailyGoals"] = GoalScreen.Build,
        ["CrateFoundModal"] = CrateScreen.Build,
        ["ShowSpecialMissionInfoModal"] = StoryScreens.AtMarker,
        ["CharMission"] = StoryScreens.Character,
        ["SpecialMissionUnlockConfirm"] = StoryScreens.Unlock,
        ["MainMenuMissionSelect"] = MissionScreens.AllLevels,
        ["MissionSelectionMenu"] = MissionScreens.ThisLevel,
        ["ShowMissionInfoModal"] = MissionScreens.AtMarker,
        ["ShowRaceInfoModal"] = MissionScreens.AtMarker,
        ["FinishBlocker"] = WinScreen.BuildFinish,
        ["WinMenu"] = WinScreen.Build,
        ["FailMenu"] = WinScreen.BuildFail,
        ["MultiplayerMenu"] = RoomScreens.Levels,
        ["MultiplayerMenuCustom"] = RoomScreens.Named,
        ["CashShopMenu"] = SuppliesScreen.Build,
        ["PremiumPurchaseConfirm"] = SuppliesScreen.Confirm,
        ["PremiumInfo"] = SuppliesScreen.Bought,
        ["InstructionsMenu"] = InformationScreens.Build,
        ["LeaderboardsModal"] = LeaderboardScreen.Build,
        ["Consent"] = InformationScreens.Consent,
        ["AdvertNotice"] = InformationScreens.Advert,
        ["SettingsMenu"] = SettingsScreen.Build,
        ["DrivingAssistanceMenu"] = AidsScreen.Build,
        ["ControlsModal"] = ControlsScreen.Build,
        ["GarageManager"] = VehicleListScreens.Garage,
        ["SwapVehicleModal"] = VehicleListScreens.Swap,
        ["CurrencyModal"] = PurchaseScreens.Price,
        ["NotEnoughMoneyModal"] = PurchaseScreens.NotEnoughMoney,
        ["NotEnoughGoldModal"] = PurchaseScreens.NotEnoughGold,
        ["InfoModal"] = Messages.Info,
        ["YesNoModal"] = Messages.YesNo,
        ["SmallInfoModal"] = Messages.SmallInfo,
        ["LargeInfoModal"] = Messages.LargeInfo,
        ["SmallInfoText"] = Messages.FadingText,
        ["SmallYesNoModal"] = Messages.YesNo,
        ["SmallYesNoModalWithInputField"] = Messages.YesNoWithField,
        ["Blocker"] = Messages.Blocker,
        ["TooDifficultModal"] = static (root, ui) => ui.BuildTooDifficult(root),
        ["FtueMenu"] = GuideScreens.Welcome,
        ["FtueRaceOrCrawl"] = GuideScreens.RaceOrCrawl,
        ["CharacterMessage"] = GuideScreens.Message,
        ["HighlightBlocker"] = GuideScreens.Highlight,
        ["InfoBlocker"] = Messages.InfoBlocker,
        ["Saving"] = Messages.Saving,
        ["SolidBlocker"] = Messages.SolidBlocker,
        ["TransparentBlocker"] = Messages.TransparentBlocker,
    };

    public static IEnumerable<string> Names => builders.Keys;

    /// <summary>Makes a screen known, or replaces one.</summary>
    public static void Register(string name, Action<GameObject, UIManager> build) =>
        builders[name] = build;

    /// <summary>Fills a screen's object. One that nobody has made yet says so and leads back.</summary>
    public static void Build(string name, GameObject root, UIManager ui)
    {
        if (builders.TryGetValue(name, out Action<GameObject, UIManager>? build))
            build(root, ui);
        else
        {
            Log.Warning($"There is no screen {name} yet");
            root.AddPage(Labels.T("NotYetTitle"), () => ui.Leave(root))
                .AddPanel()
                .AddParagraph(Labels.T("NotYetBody"));
        }
    }
}
