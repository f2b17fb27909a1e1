namespace Vostrane.Game;

/// <summary>How each menu and modal is put together, by name. A screen is a file that composes pieces below an empty object.</summary>
public static partial class ScreenTemplates
{
    static readonly Dictionary<string, Action<GameObject, UIManager>> builders = new()
    {
        ["MainMenu"] = static (root, ui) => new MainMenuScreen(root, ui),
        ["CarSelectionMenu"] = static (root, ui) => new CarSelectionScreen(root, ui),
        ["Suspension"] = static (root, ui) => new SuspensionMenu(root, ui),
        ["VehicleSetupMenu"] = static (root, ui) => new SetupManager(root, ui),
        ["CarModMenu"] = static (root, ui) => new WorkshopScreen(root, ui),
        ["ColorModal"] = static (root, ui) => new ColorModalRelay(root, ui),
        ["VehicleShopCategories"] = static (root, ui) => new ShopCategoriesScreen(root, ui),
        ["VehicleShop"] = static (root, ui) => new ShopScreen(root, ui),
        ["SellVehicle"] = static (root, ui) => new SellScreen(root, ui),
        ["CarVisualModMenu"] = static (root, ui) => new PartsScreen(root, ui),
        ["WheelModMenu"] = static (root, ui) => new WheelsScreen(root, ui),
        ["UpgradeConfirmModal"] = static (root, ui) => new UpgradeConfirmModal(root, ui),
        ["ProjectVehicle"] = static (root, ui) => new ProjectVehiclePanel(root, ui),
        ["LevelSelectionMenu"] = static (root, ui) => new LevelSelectionScreen(root, ui),
        ["LoadingPanel"] = static (root, ui) => new LoadingScreenManager(root, ui),
        ["InGameUI"] = static (root, ui) => new ControlUIManager(root, ui),
        ["PauseMenu"] = static (root, ui) => new PauseScreen(root, ui),
        ["ScreenshotMenu"] = static (root, ui) => new PhotoScreen(root, ui),
        ["DailyRace"] = static (root, ui) => new DailyScreen(root, ui),
        ["DailyMissionInfoModal"] = DailyScreen.Explain,
        ["DailyGoals"] = static (root, ui) => new GoalScreen(root, ui),
        ["CrateFoundModal"] = static (root, ui) => new CrateRewardModal(root, ui),
        ["ShowSpecialMissionInfoModal"] = static (root, ui) => new StoryMarkerScreen(root, ui),
        ["CharMission"] = static (root, ui) => new CharacterScreen(root, ui),
        ["SpecialMissionUnlockConfirm"] = static (root, ui) => new UnlockScreen(root, ui),
        ["MainMenuMissionSelect"] = static (root, ui) => new AllMissionsScreen(root, ui),
        ["MissionSelectionMenu"] = static (root, ui) => new LevelMissionsScreen(root, ui),
        ["ShowMissionsModal"] = static (root, ui) => new MissionListMarkerScreen(root, ui),
        ["ShowMissionInfoModal"] = static (root, ui) => new MissionMarkerScreen(root, ui, false),
        ["ShowRaceInfoModal"] = static (root, ui) => new MissionMarkerScreen(root, ui, true),
        ["FinishBlocker"] = WinScreen.BuildFinish,
        ["WinMenu"] = static (root, ui) => new WinScreen(root, ui),
        ["FailMenu"] = static (root, ui) => new FailScreen(root, ui),
        ["MultiplayerMenu"] = static (root, ui) => new RoomLevelsScreen(root, ui),
        ["MultiplayerMenuCustom"] = static (root, ui) => new CustomRoomNamer(root, ui),
        ["CashShopMenu"] = static (root, ui) => new SuppliesScreen(root, ui),
        ["PremiumPurchaseConfirm"] = static (root, ui) => new PremiumCurrencyConfirmModal(root, ui),
        ["PremiumInfo"] = static (root, ui) => new PremiumInfoModal(root, ui),
        ["InstructionsMenu"] = static (root, ui) => new InformationScreen(root, ui),
        ["LeaderboardsModal"] = static (root, ui) => new LeaderboardModal(root, ui),
        ["Consent"] = static (root, ui) => new ConsentScreen(root, ui),
        ["SettingsMenu"] = static (root, ui) => new SettingsScreen(root, ui),
        ["DrivingAssistanceMenu"] = static (root, ui) => new AidsScreen(root, ui),
        ["ControlsModal"] = static (root, ui) => new ControlsScreen(root, ui),
        ["DrivingWheelModal"] = static (root, ui) => new DrivingWheelScreen(root, ui),
        ["GarageManager"] = static (root, ui) => new GarageOrderManager(root, ui),
        ["SwapVehicleModal"] = static (root, ui) => new SwapScreen(root, ui),
        ["CurrencyModal"] = static (root, ui) => new PriceScreen(root, ui),
        ["NotEnoughMoneyModal"] = static (root, ui) => new MissingScreen(root, ui, Currency.Points),
        ["NotEnoughGoldModal"] = static (root, ui) => new MissingScreen(root, ui, Currency.Gold),
        ["InfoModal"] = static (root, ui) => new MessageScreen(root, ui),
        ["SmallInfoModal"] = static (root, ui) => new MessageScreen(root, ui),
        ["LargeInfoModal"] = static (root, ui) => new MessageScreen(root, ui, true),
        ["SmallInfoText"] = static (root, ui) => new PassingText(root, ui),
        ["SmallYesNoModal"] = static (root, ui) => new SmallYesNoModal(root, ui),
        ["SmallYesNoModalWithInputField"] = static (root, ui) =>
            new SmallYesNoModal(root, ui, true),
        ["Blocker"] = Messages.Blocker,
        ["TooDifficultModal"] = static (root, ui) => new TooDifficultScreen(root, ui),
        ["FtueMenu"] = static (root, ui) => new WelcomeScreen(root, ui),
        ["FtueRaceOrCrawl"] = static (root, ui) => new FirstDriveScreen(root, ui),
        ["CharacterMessage"] = static (root, ui) => new GuideScreen(root, ui),
        ["HighlightBlocker"] = static (root, ui) => new HighlightScreen(root, ui),
        ["InfoBlocker"] = static (root, ui) => new WaitScreen(root, ui),
        ["Saving"] = Messages.Saving,
        ["SolidBlocker"] = Messages.SolidBlocker,
        ["TransparentBlocker"] = Messages.TransparentBlocker,
    };

    public static IEnumerable<string> Names => builders.Keys;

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
