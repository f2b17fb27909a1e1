namespace Vostrane.Game;

/// <summary>The service for everything on the screen: menus, modals and messages. One lives as long as the game, in the scene "UIRoot".</summary>
[Order(-1200)]
public partial class UIManager : BaseComponent
{
    static UIManager? instance;

    /// <summary>The canvas below which menus and modals are made.</summary>
    public GameObject canvasParent = null!;
    public LanguageManager? languageManager;

    /// <summary>The driving screen.</summary>
    public ControlUIManager? controlUIManager;

    public bool isMenu;

    public static UIManager? Instance => GetInstance();

    /// <summary>The living service, or null.</summary>
    public static UIManager? GetInstance() =>
        instance != null ? instance : instance = GameObject.FindFirst<UIManager>(true);

    /// <summary>Makes the service with its canvas, in a scene of its own that no load removes.</summary>
    public static UIManager Create()
    {
        if (GetInstance() is { } living)
            return living;
        GameObject ui = new("UI");
        ui.SurviveSceneLoads();
        GameObject canvas = new("Canvas", ui);
        canvas.Add<Canvas>();
        canvas.Add<WidthOrHeightByAspect>();
        LanguageManager language = ui.Add<LanguageManager>();
        UIManager made = ui.Add<UIManager>();
        (made.canvasParent, made.languageManager) = (canvas, language);
        made.UISM = ui.Add<UISoundManager>();
        Engine.Interface.Used -= Hear;
        Engine.Interface.Used += Hear;
        language.SetLanguage(LanguageManager.FirstLanguage());
        SettingsDataManager.Instance.Living()?.ApplyUiScale();
        return made;
    }

    protected override void OnCreated()
    {
        instance = this;
        (NativeManager.Notice, NativeManager.Question) = (TellAboutSave, AskAboutSave);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        instance = null;
    }

    static StartGame? FindStartGame() => GameObject.FindByTag("CarCol")?.Get<StartGame>();

    /// <summary>Shows the texts of another language everywhere: screens are made anew.</summary>
    public void SwitchLanguage(int index)
    {
        if (languageManager == null || languageManager!.languageIndex == index)
            return;
        languageManager.SetLanguage(index);
        RemakeScreens();
    }
}
