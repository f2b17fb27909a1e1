using System.Collections;
using static Vostrane.Game.Labels;
using static Vostrane.Game.PhotoModeManager;

namespace Vostrane.Game;

/// <summary>
/// The photo mode, in the yard or on a paused drive: the photo with a row of buttons below it, sliders for view, lens, light and
/// who is visible, and a free camera.
/// </summary>
sealed class PhotoScreen : Screen
{
    /// <summary>The folder for photos: inside the user's pictures folder, if the system has one.</summary>
    public static string Folder { get; set; } =
        Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } own
                ? own
                : DataFolder.Path,
            "Vostrane"
        );

    readonly PhotoModeManager manager;

    /// <summary>
    /// Actions that run when the screen opens, one for each control. They set the control to the value that the picture has
    /// at present, without changing the picture.
    /// </summary>
    readonly List<Action> resets = [];

    /// <summary>The actions of <see cref="resets"/> for controls that change with another view.</summary>
    readonly List<Action> viewResets;

    /// <summary>All controls except those of the free camera. They can be hidden, to look at the photo alone.</summary>
    readonly GameObject controls;

    /// <summary>The panel with the sliders. It opens only when the player asks for it, because it covers a part of the photo.</summary>
    readonly GameObject panel;
    readonly Tabs tabs;
    readonly Slider turn;
    readonly Button adjust;
    readonly Button another;
    readonly Button before;
    bool isHidden;

    /// <summary>
    /// Views that the player has left, the last one on top. <see cref="settled"/> is the present one, as it was when the player
    /// last stopped changing it, and <see cref="moving"/> that of the last frame.
    /// </summary>
    readonly Stack<PhotoPose> left = [];
    PhotoPose? settled;
    PhotoPose? moving;

    /// <summary>Controls that are shown in levels only.</summary>
    readonly List<GameObject> inLevels = [];

    /// <summary>Hints on how to steer the free camera. They replace the panel with the sliders while that camera is in use.</summary>
    readonly GameObject flight;
    readonly TwinStickCameraController freeCamera;

    /// <summary>
    /// Shows the path of the last photo, and opens its folder when clicked. It stays visible, so that the path can be read at
    /// leisure.
    /// </summary>
    readonly Button saved;

    /// <summary>Holds <see cref="saved"/>, and the message that a photo couldn't be saved.</summary>
    readonly GameObject outcome;
    readonly Text failed;

    public PhotoScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        manager = new PhotoModeManager(ui);
        TouchpadUiFinder.AddTo(root);
        controls = root.AddLayer("Controls");
        panel = controls.AddPanel();
        panel.Get<RectArea>()!.Wide(Room.Medium).Pin(1, 1, PanelWidth, right: -56, down: -150);
        tabs = panel.AddTabs();
        GameObject pages = new("Pages", panel);
        pages.Add<RectArea>().Least = new Vector2(0, PageHeight);

        GameObject view = AddPage("PhotoView");
        turn = AddSlider(view, "PhotoTurn", -180, 180, TurnView, () => Turned, Degrees);
        AddSlider(view, "PhotoDistance", -1, 2, UpdateCamDistance, static () => ViewDistance);
        AddSlider(view, "PhotoLens", -1, 1, UpdateCamFov, static () => Lens);
        AddSlider(view, "PhotoUp", -1, 1, UpdatePanUD);
        AddSlider(view, "PhotoHeight", -1, 1, UpdateCamHeight, static () => LookHeight);
        AddSlider(view, "PhotoSideways", -1, 1, UpdatePanLR);
        AddSlider(view, "PhotoAside", -1, 1, UpdateCamLR, static () => Aside);
        AddSlider(view, "PhotoTilt", -1, 1, UpdateRoll);

        viewResets = [.. resets];

        GameObject look = AddPage("PhotoLook");
        AddSlider(look, "PhotoDepth", 0, 1, manager.UpdateFxDoF, () => manager.Depth);
        viewResets.Add(resets[^1]);
        AddSlider(look, "PhotoFocus", 0, 1, UpdateFxFocus, show: Focus);
        AddSlider(look, "PhotoBloom", 0, 1, UpdateFxBloom, static () => Glow);
        AddSlider(look, "PhotoBrightness", -0.3f, 0.3f, UpdateFxBrightness);
        AddSlider(
            look,
            "PhotoContrast",
            -0.4f,
            0.4f,
            UpdateFxContrast,
            static () => PostEffects.Contrast
        );
        AddSlider(
            look,
            "PhotoSaturation",
            -0.9f,
            0.9f,
            UpdateFxVibrance,
            static () => PostEffects.Saturation
        );
        AddSlider(look, "PhotoVignette", 0, 8, UpdateFxVignette, static () => Corners);
        AddSlider(look, "PhotoBlur", 0, 0.6f, UpdateFxSpeedBlur);

        GameObject light = AddPage("PhotoLight");
        AddSlider(light, "PhotoSun", 0, 2, manager.UpdateSunIntensity, static () => 1);
        AddSlider(light, "PhotoSunTurn", -1, 1, manager.UpdateSunDirection, () => manager.Sun.X);
        viewResets.Add(resets[^1]);
        AddSlider(
            light,
            "PhotoSunHeight",
            0.02f,
            0.5f,
            manager.UpdateSunHeight,
            () => manager.Sun.Y
        );
        AddSlider(light, "PhotoFog", 0, 0.5f, UpdateFxFog, static () => Fog);
        viewResets.Add(resets[^1]);
        AddSlider(light, "PhotoShadows", -1, 1, manager.UpdateShadowDistance);

        GameObject shown = AddPage("PhotoTruck");
        AddSlider(shown, "PhotoDirt", 0, 0.95f, UpdateDirt, static () => Dirt);
        inLevels.Add(
            AddSlider(
                shown,
                "PhotoMotion",
                0,
                3,
                v => manager.Motion = v,
                () => manager.Motion
            ).Object
        );
        viewResets.Add(resets[^1]);
        AddToggle(shown, "Headlights", ToggleForceHeadlights, static () => HeadlightsOn);
        AddToggle(shown, "PhotoDriver", static on => ToggleHideDriver(!on));
        inLevels.Add(AddToggle(shown, "PhotoDust", static on => ToggleHideSkidSmoke(!on)));
        inLevels.Add(AddToggle(shown, "PhotoExhaust", static on => ToggleHideExhaustSmoke(!on)));
        inLevels.Add(AddToggle(shown, "PhotoTracks", static on => ToggleHideSkidMarks(!on)));

        Row foot = controls.AddRow("Buttons");
        foot.Get<RectArea>()!.Pin(1, 1, right: -56, down: -72);
        foot.Object.AddButton(T("KeyBack"), GoBack).IsBack = true;
        adjust = foot.Object.AddButton(
            T("PhotoAdjust"),
            () => Adjust(!panel.Active),
            icon: "settings"
        );
        another = foot.Object.AddButton(
            T("PhotoAnother"),
            () => ChangeSoon(another!, "PhotoAnother", ShowNextView),
            icon: "restart"
        );
        before = foot.Object.AddButton(
            T("PhotoBefore"),
            () => ChangeSoon(before!, "PhotoBefore", ShowViewBefore),
            icon: "left"
        );
        foot.Object.AddButton(T("PhotoFree"), () => Fly(true));
        foot.Object.AddButton(T("PhotoHide"), () => Hide(true)).Hint = "H";
        foot.Object.AddButton(T("PhotoTake"), Take, ButtonKind.Main, "camera").IsFirst = true;

        outcome = root.AddColumn("Outcome").Object;
        outcome.Get<RectArea>()!.Pin(0, 0, right: 56, down: 56);
        saved = outcome.AddButton("", OpenFolder, icon: "camera");
        failed = outcome.AddText("", TextStyle.Body);
        failed.StandsOut = true;
        controls.AddMenuKeys().Add("H", "Y", T("PhotoHide"));

        (flight, freeCamera) = AddFlight();
    }

    /// <summary>Height of the page with the most controls. All pages use it, so that the buttons below never move.</summary>
    const float PageHeight = 8 * 56 + 7 * 12;

    (GameObject, TwinStickCameraController) AddFlight()
    {
        GameObject made = Root.AddLayer("Flight");
        made.Active = false;
        TwinStickCameraController free = made.Add<TwinStickCameraController>();
        Row foot = made.AddRow("Buttons");
        foot.Get<RectArea>()!.Pin(1, 1, right: -56, down: -72);
        KeyHints keys = foot.Object.AddKeyHints();
        keys.Add("W A S D", "L", T("PhotoFly"));
        keys.Add("Q E", "LT RT", T("PhotoFlyUp"));
        keys.Add("↑ ↓ ← →", "R", T("PhotoFlyLook"));
        foot.Object.AddButton(T("KeyBack"), () => Fly(false)).IsBack = true;
        foot.Object.AddButton(T("PhotoTake"), Take, ButtonKind.Main, "camera").IsFirst = true;
        return (made, free);
    }

    GameObject AddPage(string id)
    {
        Column page = panel.Find("Pages")!.AddColumn(id);
        page.Across = Align.Stretch;
        page.Get<RectArea>()!.Fill();
        tabs.Add(T(id), page.Object);
        return page.Object;
    }

    Slider AddSlider(
        GameObject page,
        string id,
        float min,
        float max,
        Action<float> changed,
        Func<float>? start = null,
        Func<float, string>? show = null
    )
    {
        Slider made = page.AddSlider(T(id), min, max, 0, Drawing(changed), show);
        made.Origin = min < 0 ? 0 : null;
        resets.Add(() => made.SetSilently(start?.Invoke() ?? 0));
        return made;
    }

    GameObject AddToggle(GameObject page, string id, Action<bool> changed, Func<bool>? start = null)
    {
        Toggle made = page.AddToggle(T(id), true, Drawing(changed));
        resets.Add(() => made.SetSilently(start?.Invoke() ?? true));
        return made.Object;
    }

    /// <summary>Returns an action that also has the photo drawn anew.</summary>
    Action<T> Drawing<T>(Action<T> change) =>
        value =>
        {
            change(value);
            DrawAnew();
        };

    static string Degrees(float v) => $"{v:0}°";

    static string Focus(float v) =>
        v < 0.001f
            ? T("PhotoFocusAuto")
            : FormattableString.Invariant($"{FocusOf(v):0.0} {T("UnitMetres")}");

    /// <summary>Angle in degrees by which the player has turned the view from its default direction.</summary>
    float Turned => Angles.Difference(0, Ui.Viewpoint.camXrotation);

    void TurnView(float degrees) => Ui.Viewpoint.Face(Ui.Viewpoint.camXrotation + degrees - Turned);

    protected override void Open()
    {
        manager.Begin();
        freeCamera.ResetCachedCamFree();
        foreach (Action reset in resets)
            reset();
        foreach (GameObject control in inLevels)
            control.Active = !GameStateManager.isMenu;
        another.Object.Active = before.Object.Active = !GameStateManager.isMenu;
        left.Clear();
        before.Interactable = false;
        Ui.HideModalEnum(UIManager.ModalsEnum.SmallInfoText);
        settled = moving = null;
        (saved.Object.Active, failed.Content) = (false, "");
        Fly(false);
        Adjust(false);
        Hide(false);
    }

    public override IEnumerable<string> Looks()
    {
        yield return "";
        Adjust(true);
        yield return "Adjust";
        Adjust(false);
    }

    protected override void Closed()
    {
        flight.Active = panel.Active = false;
        StopSaving();
        StopChanging();
        if (Camera.Main is { } camera)
            camera.Viewport = new Vector4(0, 0, 1, 1);
        manager.End();
    }

    /// <summary>Closes the panel with the sliders or, if it isn't open, the photo mode.</summary>
    void GoBack()
    {
        if (panel.Active)
            Adjust(false);
        else
            Ui.ShowLastScreenshotMenu();
    }

    Routine? changing;

    /// <summary>
    /// Changes the view. Until the new one is drawn, which takes seconds on slow machines, the old one stays, and the button that was
    /// pressed tells that another is being made.
    /// </summary>
    void ChangeSoon(Button pressed, string label, Action change)
    {
        StopChanging();
        pressed.Label = T(label) + " ...";
        Renderer.KeepsPicture = true;
        changing = another.StartRoutine(Change());

        IEnumerator Change()
        {
            yield return null;
            yield return null;
            change();
            changing = null;
            StopChanging();
        }
    }

    void StopChanging()
    {
        another.StopRoutine(changing);
        changing = null;
        (another.Label, before.Label) = (T("PhotoAnother"), T("PhotoBefore"));
        DrawAnew();
    }

    /// <summary>Frame and time at which something about the photo last changed.</summary>
    (int Frame, double Time) changedAt;

    void DrawAnew()
    {
        changedAt = (Clock.Frame, Clock.RealTime);
        Renderer.KeepsPicture = false;
    }

    /// <summary>
    /// Lets a finished photo stay as it is drawn, so that the buttons answer at once also where a frame takes a second. In a room the
    /// world goes on, and so does the photo.
    /// </summary>
    void KeepFinishedPicture()
    {
        // Each frame adds to the photo's sharpness. With fewer than Least frames its edges would be rough.
        const int Least = 5;
        const double Seconds = 2;
        if (changing == null)
            Renderer.KeepsPicture =
                Clock.TimeScale == 0
                && (saving != null || !flight.Active)
                && Clock.Frame - changedAt.Frame > Least
                && Clock.RealTime - changedAt.Time > Seconds;
    }

    void ShowNextView()
    {
        RememberChange(manager.Pose);
        manager.ShowNextView();
        RememberChange(manager.Pose);
        foreach (Action reset in viewResets)
            reset();
    }

    void ShowViewBefore()
    {
        RememberChange(manager.Pose);
        if (!left.TryPop(out PhotoPose pose))
            return;
        manager.Pose = pose;
        settled = null;
        RememberChange(manager.Pose);
        foreach (Action reset in viewResets)
            reset();
    }

    /// <summary>Makes a view the present one. If it differs from the last one, that can be shown again.</summary>
    void RememberChange(PhotoPose now)
    {
        // The first view is the one with which the photo mode opened.
        if (settled is { } last && last != now)
            left.Push(last);
        settled = moving = now;
        before.Interactable = left.Count > 0;
    }

    /// <summary>
    /// Remembers the view before a change. A whole drag of the mouse or a slider is one change, so the new view counts only
    /// when it has come to rest.
    /// </summary>
    void WatchView()
    {
        PhotoPose now = manager.Pose;
        if (now != moving)
            DrawAnew();
        if (now == moving && !Input.MouseHeld(0))
            RememberChange(now);
        moving = now;
    }

    /// <summary>
    /// Keeps the slider for the camera's direction up to date while the player turns the view by dragging the mouse.
    /// </summary>
    protected override void Frame()
    {
        turn.SetSilently(Turned);
        manager.Expose();
        WatchView();
        KeepFinishedPicture();
        if (Input.Pressed(Key.H) || Input.Pressed(PadButton.North))
            Hide(!isHidden);
        else if (!isHidden)
            return;
        else if (Input.Pressed(Key.Enter) || Input.Pressed(PadButton.South))
        {
            Hide(false);
            Take();
        }
        else if (
            Input.Pressed(Key.Escape)
            || Input.Pressed(PadButton.East)
            || Input.MousePressed(0) && !flight.Active
        )
            Hide(false);
    }

    void Fly(bool free)
    {
        (flight.Active, controls.Active) = (free, !free);
        FitPicture();
    }

    void Adjust(bool open)
    {
        (panel.Active, adjust.IsChosen) = (open, open);
        FitPicture();
    }

    /// <summary>
    /// Shows the whole photo smaller, above the buttons and beside the panel with the sliders, while these are shown. They
    /// would cover a part of it.
    /// </summary>
    void FitPicture()
    {
        DrawAnew();
        if (Camera.Main is not { } camera)
            return;
        bool isBeside = panel.Active && controls.Active;
        float part =
            isHidden ? 1
            : isBeside ? 1 - PanelPart
            : 1 - FootPart;
        camera.Viewport = new Vector4(isBeside ? 0 : (1 - part) / 2, 1 - part, part, part);
    }

    /// <summary>The part of the screen's height that the row of buttons and the key hints below it take.</summary>
    float FootPart => FootHeight / MathF.Max(Root.Get<RectArea>()!.Rect.Height, 720);

    const float FootHeight = 104;

    /// <summary>The part of the screen's width that the panel takes, with its margins.</summary>
    float PanelPart => (PanelWidth + 56 + 24) / MathF.Max(Root.Get<RectArea>()!.Rect.Width, 1280);

    const float PanelWidth = 520;

    /// <summary>Hides all controls or shows them again.</summary>
    void Hide(bool hide)
    {
        isHidden = hide;
        outcome.Active = !hide;
        flight.Find("Buttons")!.Active = !hide;
        controls.Active = !hide && !flight.Active;
        FitPicture();
    }

    Routine? saving;

    void Take()
    {
        StopSaving();
        (saved.Label, saved.Object.Active, failed.Content) = (T("Saving") + " ...", true, "");
        // The view must not change until it is saved.
        controls.GetOrAdd<CanvasGroup>().Interactable = false;
        saving = saved.StartRoutine(Save());
    }

    void StopSaving()
    {
        saved.StopRoutine(saving);
        saving = null;
        controls.GetOrAdd<CanvasGroup>().Interactable = true;
    }

    /// <summary>Saves the photo frame by frame, and says how far it is: without a graphics card that takes a while.</summary>
    IEnumerator Save()
    {
        yield return null;
        yield return null;
        string file = FreeName();
        using IEnumerator<float> frames = Renderer.SaveStillInSteps(file).GetEnumerator();
        while (Advance(frames, file))
        {
            saved.Label = FormattableString.Invariant($"{T("Saving")} {100 * frames.Current:0} %");
            // In a room the world goes on, and all frames must show the same moment.
            if (Clock.TimeScale == 0)
                yield return null;
        }
        Analytics.DesignEvent("TookScreenshot:" + (GameStateManager.isMenu ? "inMenu" : "inGame"));
        saving = null;
        StopSaving();
    }

    /// <summary>Draws the photo's next frame or, after the last one, saves it. Returns whether there is more to do.</summary>
    bool Advance(IEnumerator<float> frames, string file)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            if (frames.MoveNext())
                return true;
            (saved.Label, saved.Object.Active, failed.Content) = (T("PhotoSaved", file), true, "");
            Analytics.DesignEvent("ScreenshotSavedOrShared");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No picture in {Folder}: {e.Message}");
            (saved.Object.Active, failed.Content) = (false, T("PhotoFailed", Folder));
        }
        return false;
    }

    /// <summary>Finds an unused file name, because several photos may be taken in the same second.</summary>
    static string FreeName()
    {
        string name = Path.Combine(
            Folder,
            $"VostraneScreenshot {DateTime.Now:yyyy-MM-dd HH.mm.ss}"
        );
        string free = name + ".png";
        for (int i = 2; File.Exists(free); i++)
            free = $"{name} ({i}).png";
        return free;
    }

    static void OpenFolder() => Links.OpenAddress(new Uri(Folder).AbsoluteUri);
}
