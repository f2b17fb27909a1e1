/*
 * Numbers the menus, the modal windows and the paintable parts, and ties most screens to the type
 * in their Screen attribute. A menu's number is its index in Menus, and its name is passed to
 * ScreenTemplates.Build and becomes the name of the spawned object. ShowMenu takes the number,
 * creates the screen if it isn't there and closes the one before. InsertMenuAtCorrectIndex looks
 * the name up in menuOrder, which is built from the names of both enums in the order of their
 * numbers. Renaming or renumbering a member can therefore change what is built and what covers
 * what.
 */
namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>The game's menus. Each fills the whole screen, and only one is open at a time.</summary>
    public enum MenusEnum
    {
        [Screen<AidsScreen>]
        DrivingAssistanceMenu = 0,

        [Screen<SetupManager>]
        VehicleSetupMenu = 1,
        /// <summary>
        /// The modal cover has the same name. menuOrder drops it from the menus and lists it once
        /// near the front, so an object of either enum with this name lands there.
        /// </summary>
        Blocker = 2,

        [Screen<LevelMissionsScreen>]
        MissionSelectionMenu = 3,
        ShowMissionMenuButton = 4,

        [Screen<SettingsScreen>]
        SettingsMenu = 5,

        [Screen<MainMenuScreen>]
        MainMenu = 6,

        [Screen<SuppliesScreen>]
        CashShopMenu = 7,

        [Screen<WorkshopScreen>]
        CarModMenu = 8,

        [Screen<InformationScreen>]
        InstructionsMenu = 9,

        /// <summary>
        /// PlayOpening plays a losing sound here, and a star sound for WinMenu, in place of the
        /// navigation sound.
        /// </summary>
        [Screen<FailScreen>]
        FailMenu = 10,

        [Screen<WinScreen>]
        WinMenu = 11,

        [Screen<CarSelectionScreen>]
        CarSelectionMenu = 12,

        [Screen<LevelSelectionScreen>]
        LevelSelectionMenu = 13,

        [Screen<PauseScreen>]
        PauseMenu = 14,

        /// <summary>
        /// Stays out of SpawnedMenus, so UnloadSpawnedMenus leaves it alive and RemakeScreens has
        /// to destroy it separately. A menu that opens after it gets no navigation sound, though
        /// winning and failing keep theirs.
        /// </summary>
        [Screen<LoadingScreenManager>]
        LoadingPanel = 15,

        /// <summary>
        /// ModalsEnum has this name too, but menuOrder takes it only from the menus, so it is drawn
        /// behind the windows.
        /// </summary>
        [Screen<ColorModalRelay>]
        ColorModal = 16,

        /// <summary>
        /// When the photo mode was opened from here, ShowLastScreenshotMenu calls Pause.Resume
        /// instead of ShowMenu.
        /// </summary>
        [Screen<ControlUIManager>]
        InGameUI = 17,
        MissionInfoMenu = 18,

        [Screen<PartsScreen>]
        CarVisualModMenu = 19,
        RaceInfoMenu = 20,

        [Screen<WheelsScreen>]
        WheelModMenu = 21,

        [Screen<FinishScreen>]
        FinishBlocker = 22,

        [Screen<AllMissionsScreen>]
        MainMenuMissionSelect = 23,
        GameModeSelection = 24,

        /// <summary>
        /// ShowDaily creates this screen through Prepare before opening it, because its button and
        /// texts must exist when they are filled in.
        /// </summary>
        [Screen<DailyScreen>]
        DailyRace = 25,

        [Screen<ShopScreen>]
        VehicleShop = 26,

        [Screen<ShopCategoriesScreen>]
        VehicleShopCategories = 27,

        [Screen<PhotoScreen>]
        ScreenshotMenu = 28,

        [Screen<WelcomeScreen>]
        FtueMenu = 29,

        [Screen<FirstDriveScreen>]
        FtueRaceOrCrawl = 30,

        [Screen<RoomLevelsScreen>]
        MultiplayerMenu = 31,

        [Screen<CustomRoomNamer>]
        MultiplayerMenuCustom = 32,

        [Screen<ProjectVehiclePanel>]
        ProjectVehicle = 33,
        FlexTester = 34,

        [Screen<SuspensionMenu>]
        Suspension = 35,

        [Screen<CarShowModeScreen>]
        CarShowMode = 36,

        [Screen<CarShowMenu>]
        CarShow = 37,

        /// <summary>
        /// The numbers run from 0 to 38 without a gap, which gives Menus 39 places. With a gap, the
        /// highest number would lie outside the array.
        /// </summary>
        [Screen<EditorScreen>]
        LevelEditor = 38,
    }

    /// <summary>
    /// Windows that open in front of the current menu, and covers that block it while the game is busy. Several can be open
    /// at a time.
    /// </summary>
    public enum ModalsEnum
    {
        [Screen<PriceScreen>]
        CurrencyModal = 0,
        YesNoModal = 1,

        [Screen<MessageScreen>(false)]
        InfoModal = 2,
        ColorModal = 3,
        TutorialModal = 4,

        [Screen<MissingScreen>(Currency.Points)]
        NotEnoughMoneyModal = 5,

        /// <summary>
        /// ShowMenu hides this window, both mission and race info windows and ControlsModal
        /// whenever the menu changes.
        /// </summary>
        [Screen<MissionListMarkerScreen>]
        ShowMissionsModal = 6,

        [Screen<MissionMarkerScreen>(false)]
        ShowMissionInfoModal = 7,
        VehicleStatsModal = 8,
        Shop = 9,

        [Screen<CoverScreen>(Surface.Overlay, true)]
        Blocker = 10,

        [Screen<ConsentScreen>]
        Consent = 11,
        DisableAdsModal = 12,

        [Screen<MissionMarkerScreen>(true)]
        ShowRaceInfoModal = 13,

        [Screen<ControlsScreen>]
        ControlsModal = 14,
        MusicCredits = 15,

        [Screen<TooDifficultScreen>]
        TooDifficultModal = 16,

        /// <summary>
        /// WaitABitForDaily opens it by itself only once: it stores "dailyInfoShown" first, then
        /// shows the window.
        /// </summary>
        [Screen<HelpScreen>("DailyEvent", "DailyEventInfo")]
        DailyMissionInfoModal = 17,

        [Screen<OffersScreen>(true)]
        StarterPackModal = 18,

        [Screen<CoverScreen>(Surface.Black, true)]
        SolidBlocker = 19,

        [Screen<SellScreen>]
        SellVehicle = 20,

        /// <summary>
        /// Names that start with "Small" or end with "Blocker" are left out of the general list in
        /// menuOrder and placed by hand. One that is missing there would be put in front of
        /// everything.
        /// </summary>
        [Screen<MessageScreen>(false)]
        SmallInfoModal = 21,

        [Screen<GarageOrderManager>]
        GarageManager = 22,
        RenameModal = 23,

        [Screen<GuideScreen>]
        CharacterMessage = 24,

        /// <summary>
        /// ShowMenu hides it even if the menu was already open, and only then starts the lesson's
        /// next pointer.
        /// </summary>
        [Screen<HighlightScreen>]
        HighlightBlocker = 25,

        [Screen<CoverScreen>(Surface.Nothing, false)]
        TransparentBlocker = 26,
        AndroidRateModal = 27,

        [Screen<AccountsModalManager>]
        AccountsModal = 28,

        [Screen<CrateRewardModal>]
        CrateFoundModal = 29,

        [Screen<StoryMarkerScreen>]
        ShowSpecialMissionInfoModal = 30,

        [Screen<CharacterScreen>]
        CharMission = 31,

        [Screen<PremiumCurrencyConfirmModal>]
        PremiumPurchaseConfirm = 32,

        [Screen<PremiumInfoModal>]
        PremiumInfo = 33,

        [Screen<UnlockScreen>]
        SpecialMissionUnlockConfirm = 34,

        [Screen<MissingScreen>(Currency.Gold)]
        NotEnoughGoldModal = 35,
        ProjectVehicleBuyModal = 36,

        [Screen<UpgradeConfirmModal>]
        UpgradeConfirmModal = 37,
        LoginAccountsModal = 38,

        [Screen<OffersScreen>(false)]
        SpecialOffers = 39,

        [Screen<MessageScreen>(true)]
        LargeInfoModal = 40,
        GameInfo = 41,

        [Screen<SavingScreen>]
        Saving = 42,

        [Screen<SmallYesNoModal>(false)]
        SmallYesNoModal = 43,
        WrapTextModal = 44,

        [Screen<SmallYesNoModal>(true)]
        SmallYesNoModalWithInputField = 45,

        [Screen<LeaderboardModal>]
        LeaderboardsModal = 46,

        [Screen<PassingText>]
        SmallInfoText = 47,

        [Screen<LocalCustomLevelModalManager>]
        CustomLocalLevelSelection = 48,

        [Screen<DraftItemListManager>]
        CustomDraftMapsByMe = 49,

        [Screen<RepoMenuManager>]
        CustomLevelRepository = 50,

        [Screen<CustomLevelInfoManager>]
        CustomLevelInfo = 51,

        [Screen<CustomLevelEditListing>]
        CustomLevelEditListing = 52,

        [Screen<WaitScreen>]
        InfoBlocker = 53,

        [Screen<SwapScreen>]
        SwapVehicleModal = 54,

        [Screen<GoalScreen>]
        DailyGoals = 55,

        [Screen<DrivingWheelScreen>]
        DrivingWheelModal = 56,

        [Screen<NewLevelScreen>]
        NewLevel = 57,
    }

    /// <summary>The parts of a vehicle that the paint menu can colour.</summary>
    public enum ColorPickerMode
    {
        Primary = 0,
        Secondary = 1,
        Tertiary = 2,
        Lights = 3,
        Beadlocks = 4,
        Wrap = 5,
        Glass = 6,
        Bed = 7,
        Undercarriage = 8,
        Exhaust = 9,
        Cage = 10,
        Bumper1 = 11,
        Bumper2 = 12,
        SideAccent = 13,
    }
}
