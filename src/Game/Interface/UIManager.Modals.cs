namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>The object of each modal window; null if it hasn't been created.</summary>
    public GameObject?[] Modals { get; private set; } =
        new GameObject?[Enum.GetValues<ModalsEnum>().Length];

    /// <summary>The modal window that was opened last; -1 as soon as any modal window has been closed.</summary>
    public int currentModal { get; private set; } = -1;
    public bool needToAskConsent;

    /// <summary>True if the speed test that finds the best graphics settings should run when the garage menu is shown next.</summary>
    public bool needBenchmark;

    public void ShowModalEnum(ModalsEnum modal) => ShowModalEnum((int)modal);

    public void HideModalEnum(ModalsEnum modal) => ShowOrHideModal((int)modal, false);

    public static void ShowHideModalS(ModalsEnum modal, bool show) =>
        GetInstance()?.ShowOrHideModal((int)modal, show);

    /// <summary>Shows a modal window, and creates it first if necessary. The window Shop closes all others when it opens.</summary>
    public void ShowModalEnum(int modal)
    {
        ModalsEnum which = (ModalsEnum)modal;
        if (!IsPresent(Modals[modal]))
            SpawnModal(modal);
        if (which == ModalsEnum.Shop)
            for (int i = 0; i < Modals.Length; i++)
                ShowOrHideModal(i, false);
        if (Modals[modal]!.Active)
            Screen.Of(Modals[modal])?.Refresh();
        ShowOrHideModal(modal, true);
        if (which == ModalsEnum.Consent)
        {
            needBenchmark |= needToAskConsent;
            needToAskConsent = false;
        }
        Analytics.DesignEvent("Navigation:" + which);
    }

    public void ShowOrHideModal(int modal, bool show)
    {
        if (!IsPresent(Modals[modal]))
        {
            if (!show)
                return;
            SpawnModal(modal);
        }
        GameObject shown = Modals[modal]!;
        bool wasActive = shown.Active;
        shown.Active = show;
        if (modal == (int)ModalsEnum.SolidBlocker)
        {
            int follower = (int)ModalsEnum.TransparentBlocker;
            if (!IsPresent(Modals[follower]) && show)
                SpawnModal(follower);
            if (IsPresent(Modals[follower]))
                Modals[follower]!.Active = show;
        }
        currentModal = show ? modal : -1;
        if (show || (wasActive && currentMenu != (int)MenusEnum.LoadingPanel))
        {
            Log.Detail($"Navigation showHideModal {(ModalsEnum)modal} {show}");
            PlayNavigation();
        }
    }

    internal void SpawnModal(int modal)
    {
        Log.Detail($"Spawning modal UI/{(ModalsEnum)modal}");
        Modals[modal] = Spawn(((ModalsEnum)modal).ToString());
        SpawnedModals.Add(Modals[modal]!);
    }

    /// <summary>Returns a modal window's screen, and creates the window if necessary.</summary>
    internal T ScreenOf<T>(ModalsEnum modal)
        where T : Screen => (T)Screen.Of(Modal(modal))!;

    /// <summary>Returns a menu's screen, and creates the menu if necessary.</summary>
    internal T ScreenOf<T>(MenusEnum menu)
        where T : Screen
    {
        Prepare(menu);
        return (T)Screen.Of(Menus[(int)menu])!;
    }

    /// <summary>Returns a modal window's object, and creates the window if necessary.</summary>
    internal GameObject Modal(ModalsEnum modal)
    {
        if (!IsPresent(Modals[(int)modal]))
            SpawnModal((int)modal);
        return Modals[(int)modal]!;
    }

    internal bool IsModalShown(ModalsEnum modal) =>
        Modals[(int)modal] is { } shown && shown != null && shown.Active;
}
