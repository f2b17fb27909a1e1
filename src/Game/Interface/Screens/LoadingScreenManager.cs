using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// The loading screen. Each time it opens it shows the next background image, or a picture of the level that loads, and, at most
/// every 11 seconds, the next hint.
/// </summary>
sealed class LoadingScreenManager : Screen
{
    /// <summary>Levels whose pictures take turns while the menu loads.</summary>
    static readonly string[] places = ["Creek", "Desert", "Hills", "Tundra"];

    const int Hints = 9;

    /// <summary>Seconds that a hint stays the same over several short loads, so that the player can read it.</summary>
    const double HintTime = 11;

    readonly GameObject[] backgrounds;

    /// <summary>The background with the level that loads.</summary>
    readonly GameObject destination;
    readonly Text hintText;

    /// <summary>
    /// Frame in which the loading screen last closed. If it opens again in the same frame, it goes on as if it had never
    /// closed.
    /// </summary>
    int closedAt = -1;

    public int CurrentBg { get; private set; }
    public int CurrentHint { get; private set; }

    public LoadingScreenManager(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Cover").Add<Box>().Surface = Surface.Overlay;
        backgrounds = [.. places.Select((place, i) => AddBackground(i, place))];
        destination = AddBackground(places.Length, "");
        GameObject foot = root.AddLayer("Foot");
        foot.Get<RectArea>()!.AnchorMin = new Vector2(0, 0.6f);
        foot.Add<Box>().Surface = Surface.Foot;
        Column text = root.AddColumn("Text");
        text.Get<RectArea>()!.Pin(0, 1, right: 72, down: -64);
        Row title = text.Object.AddRow("Title");
        title.Gap = 20;
        title.Object.AddWaitMark();
        title.Object.AddText(T("Loading"), TextStyle.Title);
        hintText = text.Object.AddColumn("Hint").Object.AddText("", TextStyle.Body, Tone.Normal);
    }

    GameObject AddBackground(int number, string place)
    {
        GameObject layer = Root.AddLayer($"Background{number}");
        layer.Active = false;
        layer.Add<Backdrop>().Path = PictureOf(place);
        return layer;
    }

    static string PictureOf(string place) => $"Interface/Loading{place}";

    protected override void Open()
    {
        // The loading screen hides the scene, so drawing it is skipped and loading gets the time.
        Renderer.SceneIsCovered = true;
        if (closedAt == Clock.Frame)
            return;
        ShowNextBackground();
        ShowHint();
    }

    protected override void Closed()
    {
        Renderer.SceneIsCovered = false;
        closedAt = Clock.Frame;
    }

    /// <summary>
    /// Skips a picture, when the player goes home. Otherwise his ways out would show only every second one.
    /// </summary>
    public static void SkipBackground() =>
        Preferences.SetInt("currentLoadingBg", Preferences.GetInt("currentLoadingBg") + 1);

    /// <summary>Shows the picture of the level that is going to load. The menu and players' levels have none.</summary>
    /// <param name="folder">The level's folder.</param>
    public void ShowDestination(string folder)
    {
        if (!Root.Active || LevelList.Levels.All(level => level.Folder != folder))
            return;
        foreach (GameObject layer in backgrounds)
            layer.Active = false;
        destination.Active = false;
        destination.Get<Backdrop>()!.Path = PictureOf(folder);
        destination.Active = true;
    }

    void ShowNextBackground()
    {
        destination.Active = false;
        CurrentBg = (Preferences.GetInt("currentLoadingBg") + 1) % backgrounds.Length;
        for (int i = 0; i < backgrounds.Length; i++)
            backgrounds[i].Active = i == CurrentBg;
        Preferences.SetInt("currentLoadingBg", CurrentBg);
    }

    void ShowHint()
    {
        CurrentHint = Preferences.GetInt("currentHint");
        GameStateManager game = GameStateManager.Instance;
        if (Clock.Time - game.currentHintStartTime > HintTime)
        {
            game.currentHintStartTime = Clock.Time;
            CurrentHint = CurrentHint + 1 < Hints ? CurrentHint + 1 : 0;
        }
        string hint = Labels.T($"hint_{CurrentHint}", KeyGuide.NameOf(Keys.Camera));
        // If a hint has no text, GetText returns its id, which contains "hint_". No hint is shown then.
        bool found = !hint.Contains("hint_");
        hintText.Content = found ? hint : "";
        hintText.Object.Parent!.Active = found;
        Preferences.SetInt("currentHint", CurrentHint);
    }

    /// <summary>
    /// A background picture that is in memory only while it is shown. It is read one frame later than the screen opens, so that
    /// the player sees at once that the game has heard him.
    /// </summary>
    sealed class Backdrop : Component
    {
        public string Path { get; set; } = "";

        int frames;
        int hiddenAt = -1;

        protected override void OnEnabled()
        {
            frames = 0;
            if (hiddenAt == Clock.Frame)
                Read();
        }

        protected override void OnFrame()
        {
            if (++frames == 2 && Object.Children.Count == 0)
                Read();
        }

        void Read()
        {
            if (Sprites.At(Path) is not { } sprite)
                return;
            Picture view = Object.AddPicture(sprite);
            view.Get<RectArea>()!.Fill();
            view.Covers = true;
        }

        protected override void OnDisabled()
        {
            hiddenAt = Clock.Frame;
            foreach (GameObject view in Object.Children.ToArray())
                GameObject.Destroy(view);
            Resources.Forget<ImageTexture>(Path);
        }
    }
}
