using System.Collections;

namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>The object of each menu; null if it hasn't been created.</summary>
    public GameObject?[] Menus = new GameObject?[Enum.GetValues<MenusEnum>().Length];

    /// <summary>The open menu, -1 for none.</summary>
    public int currentMenu { get; private set; } = -1;
    public int lastMenu { get; private set; } = -1;

    /// <summary>
    /// The menu that <see cref="ShowLastMenu"/> opens, for example when the player leaves the workshop during a level. Only
    /// <see cref="SetLastMenu"/> changes it, whereas <see cref="lastMenu"/> changes with each menu that opens.
    /// </summary>
    int manualLastMenu;

    /// <summary>
    /// Names of the windows about payment: the choice of a currency, and the messages that the player has too little gold or
    /// money. Any other window may open them, so they are drawn in front of all others.
    /// </summary>
    static readonly string[] questions =
    [
        "CurrencyModal",
        "NotEnoughGoldModal",
        "NotEnoughMoneyModal",
    ];

    /// <summary>
    /// Names of menus and windows in drawing order, from back to front. Screens not listed here lie in front of them all.
    /// </summary>
    List<string> menuOrder =
    [
        .. Enum.GetNames<MenusEnum>().Where(static n => n is not ("Blocker" or "LoadingPanel")),
        "LoadingPanel",
        "ItemAmounts",
        // The upgrade window is drawn in front of the menu that opens it, but behind the windows that it opens itself.
        "UpgradeConfirmModal",
        .. Enum.GetNames<ModalsEnum>()
            .Where(static n =>
                !n.EndsWith("Blocker")
                && !n.StartsWith("Small")
                && n is not ("ColorModal" or "UpgradeConfirmModal")
                && !questions.Contains(n)
            ),
        .. questions,
        "SmallYesNoModal",
        "SmallYesNoModalWithInputField",
        "SmallInfoModal",
        "SmallInfoText",
        "HighlightBlocker",
        "InfoBlocker",
        "Blocker",
        "TransparentBlocker",
        "SolidBlocker",
    ];

    List<GameObject> SpawnedMenus = [];
    List<GameObject> SpawnedModals = [];

    /// <summary>Resets the menus for a new scene, in which none is open.</summary>
    internal void BeginScene() => (isMenu, currentMenu) = (GameStateManager.isMenu, -1);

    /// <summary>Sets the menu to which <see cref="Leave"/> returns from the current one.</summary>
    internal void LeadBackTo(MenusEnum menu) => lastMenu = (int)menu;

    internal static bool IsPresent(GameObject? o) => o != null;

    public void ShowMenuEnum(MenusEnum menu) => ShowMenu((int)menu);

    public static void ShowMenuS(MenusEnum menu) => GetInstance()?.ShowMenu((int)menu);

    public void SetLastMenu(int menu) => manualLastMenu = menu;

    public void ShowLastMenu() => ShowMenu(manualLastMenu);

    /// <summary>Opens a menu and closes the previous one. All changes between menus go through this method.</summary>
    public void ShowMenu(int menu)
    {
        MenusEnum to = (MenusEnum)menu;
        if (menu != currentMenu)
        {
            Viewpoint.LeaveZoom();
            if (PlayerVehicle.Driver is { } driver)
                driver.ResetControls();
            ShowOrHideModal((int)ModalsEnum.ShowMissionsModal, false);
            ShowOrHideModal((int)ModalsEnum.ShowMissionInfoModal, false);
            ShowOrHideModal((int)ModalsEnum.ShowRaceInfoModal, false);
            ShowOrHideModal((int)ModalsEnum.ControlsModal, false);
            foreach (GameObject? present in Menus)
                if (IsPresent(present))
                    present!.Active = false;
            if (!IsPresent(Menus[menu]))
                SpawnMenu(menu);
            Menus[menu]!.Active = true;
            PlayOpening(to);
            (lastMenu, currentMenu) = (currentMenu, menu);
            Viewpoint.TakeUpZoom();
            MenuPreparations.PrepareMenu(to);
            if (Session.Current.ftueActive)
                Lesson.HideShowNonFtueItems(true);
            Analytics.DesignEvent("Navigation:" + to);
        }
        ShowOrHideModal((int)ModalsEnum.HighlightBlocker, false);
        MenuPreparations.ShowItemAmounts(to);
        if (Session.Current is { ftueActive: true, ftueStage: >= 3 })
            StartRoutine(Lesson.PointAtNextStep(to));
    }

    void PlayOpening(MenusEnum menu)
    {
        if (menu == MenusEnum.WinMenu)
            UISM.Living()?.PlayStar();
        else if (menu == MenusEnum.FailMenu)
            UISM.Living()?.PlayLose();
        else if (currentMenu != (int)MenusEnum.LoadingPanel)
        {
            Log.Detail($"Navigation showMenu {menu}");
            PlayNavigation();
        }
    }

    public void CloseAllMenus()
    {
        foreach (GameObject? menu in Menus)
            if (IsPresent(menu))
                menu!.Active = false;
        for (int i = 0; i < Modals.Length; i++)
            ShowOrHideModal(i, false);
        currentMenu = -1;
    }

    internal void CloseMenu(int menu)
    {
        Menus[menu]!.Active = false;
        currentMenu = -1;
    }

    void SpawnMenu(int menu)
    {
        Log.Detail($"Spawning menu UI/{(MenusEnum)menu}");
        Menus[menu] = Spawn(((MenusEnum)menu).ToString());
        // The menus in SpawnedMenus are destroyed together with their scene. The loading screen isn't added to them, because
        // it must stay visible while one scene replaces another.
        if (menu != (int)MenusEnum.LoadingPanel)
            SpawnedMenus.Add(Menus[menu]!);
    }

    GameObject Spawn(string name)
    {
        GameObject root = new(name, canvasParent, false);
        root.Add<RectArea>().Fill();
        ScreenTemplates.Build(name, root, this);
        InsertMenuAtCorrectIndex(root);
        return root;
    }

    /// <summary>
    /// Inserts a new screen into the drawing order, directly in front of the nearest screen that belongs behind it.
    /// </summary>
    internal void InsertMenuAtCorrectIndex(GameObject made)
    {
        int order = menuOrder.IndexOf(made.Name);
        IReadOnlyList<GameObject> siblings = canvasParent.Children;
        if (order < 0)
        {
            made.SiblingIndex = siblings.Count;
            return;
        }
        for (int i = order - 1; i >= 0; i--)
            if (canvasParent.Find(menuOrder[i]) is { } below && below != made)
            {
                int own = made.SiblingIndex;
                int target = below.SiblingIndex + 1;
                made.SiblingIndex = own < target ? target - 1 : target;
                return;
            }
        made.SiblingIndex = 0;
    }

    /// <summary>Destroys the menus created for the previous scene; they are created again when needed.</summary>
    public void UnloadSpawnedMenus()
    {
        foreach (GameObject menu in SpawnedMenus.Concat(SpawnedModals))
            GameObject.Destroy(menu);
        SpawnedMenus = [];
        SpawnedModals = [];
        Lesson.DisableInFtue.Clear();
        Lesson.NonInteractableInFtue.Clear();
        Resources.FreeUnused();
    }

    /// <summary>Recreates all screens, for example in another language. Those that were open stay open.</summary>
    internal void RemakeScreens()
    {
        bool[] open = [.. Menus.Select(static m => m != null && m!.Active)];
        bool[] shown = [.. Modals.Select(static m => m != null && m!.Active)];
        GameObject.Destroy(Menus[(int)MenusEnum.LoadingPanel]);
        UnloadSpawnedMenus();
        for (int i = 0; i < open.Length; i++)
            if (open[i] && !IsPresent(Menus[i]))
            {
                SpawnMenu(i);
                Menus[i]!.Active = true;
            }
        for (int i = 0; i < shown.Length; i++)
            if (shown[i] && !IsPresent(Modals[i]))
                ShowOrHideModal(i, true);
    }

    /// <summary>Closes a screen: a modal window is hidden, a menu returns to the previous menu.</summary>
    public void Leave(GameObject screen)
    {
        int modal = Array.FindIndex(Modals, m => m == screen);
        if (modal >= 0)
            ShowOrHideModal(modal, false);
        else
            ShowMenu(lastMenu >= 0 && lastMenu != currentMenu ? lastMenu : (int)Opening.FirstMenu);
    }

    /// <summary>Makes a menu, so that it can be filled in before it opens.</summary>
    internal void Prepare(MenusEnum menu)
    {
        if (!IsPresent(Menus[(int)menu]))
            SpawnMenu((int)menu);
    }

    /// <summary>Number of the menu to return to from the photo mode; -1 for none.</summary>
    int lastScreenshotMenu = -1;

    void SetLastScreenshotMenu(int menu) => lastScreenshotMenu = menu;

    /// <summary>Opens the photo mode, which later returns to the current menu.</summary>
    public void ShowPhotoMode()
    {
        SetLastScreenshotMenu(currentMenu);
        ShowMenuEnum(MenusEnum.ScreenshotMenu);
    }

    Routine? openingPhotoMode;

    /// <summary>
    /// Says that the photo mode opens, and opens it when the player has seen that: drawing the first photo takes a second on slow
    /// machines. Until then the last picture stays.
    /// </summary>
    public void ShowPhotoModeSoon()
    {
        ShowInfo(Labels.T("PhotoMode") + " ...");
        this.StopRoutine(openingPhotoMode);
        Renderer.KeepsPicture = true;
        openingPhotoMode = this.StartRoutine(Open(currentMenu));

        IEnumerator Open(int from)
        {
            yield return null;
            yield return null;
            Renderer.KeepsPicture = false;
            // The player may have opened another menu meanwhile.
            if (currentMenu == from)
                ShowPhotoMode();
        }
    }

    public void ShowLastScreenshotMenu()
    {
        if (lastScreenshotMenu == (int)MenusEnum.InGameUI)
            Pause.Resume();
        else if (lastScreenshotMenu != -1)
            ShowMenu(lastScreenshotMenu);
    }
}
