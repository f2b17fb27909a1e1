namespace Vostrane.Game;

/// <summary>What a newcomer has to know before his first drive, and before his first look at the garage.</summary>
public partial class UIManager
{
    /// <summary>Megabytes of memory that a yard full of vehicles wants.</summary>
    const int MemoryForGarage = 1800;

    /// <summary>Leads to the vehicles that the player is restoring.</summary>
    public GameObject? projectButton;

    partial void PrepareMenu(MenusEnum menu)
    {
        if (menu == MenusEnum.MainMenu)
            Yard.Living()?.ClearGarage();
        if (menu == MenusEnum.FailMenu)
            SetupFailScreen();
        if (menu == MenusEnum.CarSelectionMenu)
        {
            bool restores = GarageManager.Instance.garageData.ownedProjects is { Count: > 0 };
            Show(projectButton, restores);
            RefreshCarSelectionMenu();
        }
        if (NativeManager.isUnsaved)
            return;
        // Newcomers hear of the controls from their guide.
        if (menu == MenusEnum.InGameUI && !isMenu && !GameStateManager.Instance.ftueActive)
            ShowControlsModalWithCheck();
        if (
            menu
            is MenusEnum.CarModMenu
                or MenusEnum.CarSelectionMenu
                or MenusEnum.CarVisualModMenu
                or MenusEnum.VehicleShop
                or MenusEnum.CarShow
        )
            WarnOfLittleMemory();
    }

    /// <summary>Once, with the first menu that shows vehicles; whoever starts the game for the first time is spared.</summary>
    void WarnOfLittleMemory()
    {
        const string told = "displayedSmallRamMessage0";
        if (Preferences.GetInt(told) == 1)
            return;
        if (
            !NativeManager.Instance.isFirstLaunch
            && GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 < MemoryForGarage
        )
            ShowSmallInfoModalWithGetText("smallRamMessage");
        Preferences.SetInt(told, 1);
        Preferences.Save();
    }
}
