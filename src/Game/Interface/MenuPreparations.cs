using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Does what has to be done before a menu opens, such as updating the player's balances, and shows the warnings and
/// explanations that belong to that menu.
/// </summary>
public sealed class MenuPreparations(UIManager ui)
{
    /// <summary>Memory in megabytes that a yard full of vehicles needs.</summary>
    const int MemoryForGarage = 1800;

    /// <summary>Seconds between two log entries about the garage's value.</summary>
    const double WorthInterval = 120;

    double lastWorthCalcTime;

    internal void PrepareMenu(MenusEnum menu)
    {
        if (menu == MenusEnum.MainMenu)
            ui.Yard.Living()?.ClearGarage();
        if (menu == MenusEnum.CarShowMode)
            PrepareCarShow();
        bool showsVehicles =
            menu
            is MenusEnum.CarModMenu
                or MenusEnum.CarSelectionMenu
                or MenusEnum.CarVisualModMenu
                or MenusEnum.VehicleShop
                or MenusEnum.CarShow;
        if (showsVehicles)
            BackendLogin.Instance.Shop.GetCurrencies();
        if (menu == MenusEnum.CarSelectionMenu)
            ui.YardWalk.RefreshCarSelectionMenu();
        if (NativeManager.isUnsaved)
            return;
        if (!showsVehicles)
            return;
        LogWorth();
        WarnOfLittleMemory();
    }

    ItemAmountShower? _itemAmountShower;

    /// <summary>Shows the amounts of consumables above the menus in which they matter; the pause menu shows them itself.</summary>
    internal void ShowItemAmounts(MenusEnum menu)
    {
        bool show = menu is MenusEnum.FailMenu or MenusEnum.WinMenu or MenusEnum.CarSelectionMenu;
        if (_itemAmountShower == null && show)
        {
            _itemAmountShower = ItemAmountShower.Add(ui.canvasParent);
            _itemAmountShower.Object.Name = "ItemAmounts";
            _itemAmountShower.HasHeading = true;
            // The row of items gets a dark panel, so that it can be read in front of any landscape.
            _itemAmountShower.Get<Row>()!.Padding = new Vector2(16, 10);
            _itemAmountShower.Object.Add<Box>().Surface = Surface.Shade;
            _itemAmountShower.Refresh();
            ui.InsertMenuAtCorrectIndex(_itemAmountShower.Object);
        }
        if (_itemAmountShower == null)
            return;
        _itemAmountShower.Object.Active = show;
        _itemAmountShower.Refresh();
        // A result's cups stand in the middle, so there the row goes to the corner.
        RectArea area = _itemAmountShower.Get<RectArea>()!;
        if (menu == MenusEnum.WinMenu)
            area.Pin(0, 0, right: 44, down: 54);
        else
            area.Pin(0.45f, 0, down: 54);
    }

    /// <summary>Logs the garage's value, but not too often.</summary>
    void LogWorth()
    {
        if (lastWorthCalcTime != 0 && Clock.Time <= lastWorthCalcTime + WorthInterval)
            return;
        int worth = GarageManager.Instance.CalculateGaragePointWorth();
        (int points, int gold) = MoneyManager.Instance is { } wallet
            ? (wallet.score, wallet.gold)
            : (0, 0);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.Data,
            $"GarageWorth:{worth} bals {points}pt {gold}gd"
        );
        lastWorthCalcTime = Clock.Time;
    }

    /// <summary>
    /// Requests the truck show's schedule from the server. If the server reports a newer version of the game, asks the player
    /// to update.
    /// </summary>
    static void PrepareCarShow()
    {
        BackendLogin backend = BackendLogin.Instance;
        backend.TitleData.Ask(ShowSchedule.Keys);
        if (backend.TitleData.updateAvailable)
            ShowSmallInfoModalWithGetTextS("TruckShowUpdate", static () => Links.Open("Store"));
    }

    /// <summary>
    /// Warns the player once if the machine has little memory, when the first menu with vehicles opens. At the game's very
    /// first start it gives no warning.
    /// </summary>
    void WarnOfLittleMemory()
    {
        const string told = "displayedSmallRamMessage0";
        if (Preferences.GetInt(told) == 1)
            return;
        if (
            !NativeManager.Instance.isFirstLaunch
            && GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 < MemoryForGarage
        )
            ui.ShowSmallInfoModalWithGetText("smallRamMessage");
        Preferences.SetInt(told, 1);
        Preferences.Save();
    }
}
