using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The level editor's controls: tools on the left, settings of the tool in use on the right, and the level between them.
/// </summary>
sealed class EditorScreen : Screen
{
    /// <summary>The number of undo steps whose names are listed at once.</summary>
    const int NamedSteps = 7;

    /// <summary>The level editor; null while the screen is only shown for screenshots, without a level.</summary>
    readonly LevelEditor? editor = LevelEditor.Current;

    readonly List<Button> tools = [];
    readonly Button undo;
    readonly Button redo;
    readonly Button save;
    readonly Text hint;
    readonly Text steps;
    readonly GameObject options;
    readonly EditorSliderLoader environment;
    readonly GameObject leaving;
    readonly ToolPanel panel;

    /// <summary>
    /// A map of the whole level in the lower left corner, where no tool's settings reach, which shows where the camera is. A click on the map moves the
    /// camera there.
    /// </summary>
    readonly MapView map;

    /// <summary>Width and height of the map in canvas units.</summary>
    const float MapSide = 236;

    public EditorScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        Row head = root.AddRow("Head");
        head.Get<RectArea>()!.Pin(0.5f, 0, down: 18);
        head.Object.Add<Box>().Surface = Surface.Panel;
        head.Padding = new Vector2(14, 10);
        Text name = head.Object.AddText(editor.Living()?.Draft.Level.Name ?? "", TextStyle.Heading);
        name.Object.Name = "Name";
        undo = AddIcon("undo", () => editor.Living()?.Undo(), "Ctrl+Z", "EditorUndo");
        redo = AddIcon("redo", () => editor.Living()?.Redo(), "Ctrl+Y", "EditorRedo");
        save = AddIcon("save", Save, "Ctrl+S", "EditorSave");
        AddIcon("lights", ToggleEnvironment, "0", "EditorEnvironment");
        head.Object.AddButton(T("EditorDrive"), Drive, ButtonKind.Main, "play").Hint = "F5";
        AddIcon("leave", AskToLeave, "", "EditorLeave").IsBack = true;

        Column bar = root.AddColumn("Tools");
        bar.Get<RectArea>()!.Pin(0, 0, right: 18, down: 100);
        bar.Object.Add<Box>().Surface = Surface.Panel;
        (bar.Padding, bar.Gap) = (new Vector2(10, 10), 8);
        foreach (ITool tool in editor.Living()?.Tools ?? [])
        {
            Button button = bar.Object.AddButton(
                "",
                () => Take(tool),
                ButtonKind.Normal,
                tool.Icon
            );
            button.Explanation = T(tool.Name);
            button.Hint = $"{tools.Count + 1}";
            tools.Add(button);
        }

        options = root.AddPanel();
        options.Get<RectArea>()!.Pin(1, 0, 440, right: -18, down: 100);
        options.Get<Column>()!.Gap = 10;
        panel = new ToolPanel(options);
        environment = new EditorSliderLoader(root, editor);

        GameObject corner = new("Map", root);
        corner.Add<RectArea>().Pin(0, 1, MapSide, MapSide, 18, -18);
        map = corner.Add<MapView>();
        map.Span = 0;
        PlaceField places = corner.Add<PlaceField>();
        (places.Reach, places.Explanation) = (false, T("EditorMap"));
        places.Chosen += FlyTo;

        steps = root.AddText("", TextStyle.Small, Tone.Quiet);
        (steps.Wrap, steps.StandsOut) = (true, true);
        steps.Area.Pin(0, 1, 300, right: MapSide + 36, down: -56);
        hint = root.AddText("", TextStyle.Body);
        hint.StandsOut = true;
        hint.Area.Pin(0.5f, 1, down: -22);
        leaving = AddLeaving(root);

        Button AddIcon(string icon, Action act, string key, string what)
        {
            Button made = head.Object.AddButton("", act, ButtonKind.Plain, icon);
            (made.Hint, made.Explanation) = (key, T(what));
            return made;
        }
    }

    /// <summary>Selects a tool, and shows its options in place of the panel for sun, sky and fog.</summary>
    void Take(ITool tool)
    {
        if (environment.IsOpen)
            ToggleEnvironment();
        editor!.Tool = tool;
    }

    /// <summary>Moves the camera to a place on the map, given as fractions of the level's width and length.</summary>
    static void FlyTo(Vector2 part)
    {
        if (LevelEditor.Current is not { } editor)
            return;
        Vector2 place = part * editor.Draft.Level.Size;
        if (Camera.Main is { } camera && camera.Get<EditorCamera>() is { } flight)
            flight.LookAt(place.X, place.Y);
    }

    void ShowMap()
    {
        map.Object.Active = !environment.IsOpen;
        if (editor == null || Camera.Main is not { } camera)
            return;
        (map.Map, map.Size) = (editor!.Map, editor.Draft.Level.Size);
        map.Place = new Vector2(camera.Position.X, camera.Position.Z);
        map.Heading = camera.Object.EulerAngles.Y;
    }

    /// <summary>Adds the dialog that appears when the player is about to leave with unsaved work.</summary>
    GameObject AddLeaving(GameObject root)
    {
        GameObject dialog = root.AddDialog(T("EditorLeaveTitle"), T("EditorLeaveBody"), Room.Large);
        GameObject layer = dialog.Parent!;
        layer.Active = false;
        dialog.AddButton(T("EditorSaveAndLeave"), SaveAndLeave, ButtonKind.Main).IsFirst = true;
        dialog.AddButton(T("EditorLeaveUnsaved"), Leave);
        dialog.AddButton(T("KeyBack"), () => layer.Active = false).IsBack = true;
        return layer;
    }

    protected override void Open()
    {
        if (editor == null)
            return;
        editor!.Changed += Refresh;
        Engine.Interface.ServesScene = true;
        Refresh();
        if (
            editor.Draft.History is { CanUndo: false, CanRedo: false, IsSaved: true }
            && LevelDraft.ReadAutosave(editor.Draft.Level.Name) is { } kept
        )
            Ui.ShowSmallYesNoModalWithGetText("EditorKeptWork", () => Reopen(kept), null);
    }

    protected override void Closed()
    {
        Engine.Interface.ServesScene = false;
        if (editor != null)
            editor!.Changed -= Refresh;
    }

    /// <summary>Opens the automatically saved copy of a level, with changes that the player hadn't saved himself.</summary>
    void Reopen(LevelFile kept)
    {
        LevelDraft.Open(kept).History.MarkUnsaved();
        Ui.Travel.LoadLevel(LevelList.Editor - 1);
    }

    public override void Refresh()
    {
        if (editor == null)
            return;
        for (int i = 0; i < tools.Count; i++)
            tools[i].IsChosen = editor!.Tools[i] == editor.Tool;
        History history = editor!.Draft.History;
        undo.Interactable = history.CanUndo;
        redo.Interactable = history.CanRedo;
        save.Interactable = !history.IsSaved;
        steps.Content = string.Join('\n', history.Names.Take(NamedSteps).Reverse().Select(T));
        panel.Show(editor.Tool.Options);
        options.Active = editor.Tool.Options.Count > 0 && !environment.IsOpen;
    }

    protected override void Frame()
    {
        panel.ShowPictures();
        ShowHint();
        ShowMap();
        Engine.Interface.ServesScene = editor != null && !IsAsking;
        if (editor == null || Input.IsTyping || IsAsking)
            return;
        CommandByPad();
        if (Input.Held(Key.LeftControl) || Input.Held(Key.RightControl))
        {
            Command();
            return;
        }
        for (int i = 0; i < tools.Count; i++)
            if (Input.Pressed(Key.Digit1 + i))
                Take(editor!.Tools[i]);
        if (Input.Pressed(Key.Digit0))
            ToggleEnvironment();
        if (Input.Pressed(Key.Delete))
            editor!.Tool.Delete();
        if (Input.Pressed(Key.F5))
            Drive();
    }

    /// <summary>Shows a line of help: for the button under the mouse or, if there is none, for the editor's present tool.</summary>
    void ShowHint()
    {
        if (editor == null)
            return;
        string name = editor!.Tool.Name;
        Selectable? pointed = Input.PadWasLast
            ? Engine.Interface.Focused
            : Engine.Interface.ControlAt(Input.MousePosition);
        string what = pointed is { Explanation: { Length: > 0 } given } ? given : "";
        if (Input.PadWasLast)
            hint.Content = (what == "" ? "" : $"A: {what}\n") + $"{T(name)}:  {T("EditorPadHint")}";
        else
            hint.Content =
                what != "" ? what
                : editor.IsBeyond ? T("LandEnds")
                : $"{T(name)}:  {T(name + "Hint")}";
    }

    /// <summary>Whether a question or message covers the editor.</summary>
    bool IsAsking =>
        leaving.Active
        || Ui.IsModalShown(ModalsEnum.SmallYesNoModal)
        || Ui.IsModalShown(ModalsEnum.SmallInfoModal);

    /// <summary>
    /// Runs the commands that have a gamepad button. The sticks move the camera, and the right trigger acts as the left mouse
    /// button.
    /// </summary>
    void CommandByPad()
    {
        if (Input.Pressed(PadButton.West))
            editor!.Undo();
        if (Input.Pressed(PadButton.Select))
            editor!.Tool.Delete();
        if (Input.Pressed(PadButton.North))
            Drive();
    }

    void Command()
    {
        bool shift = Input.Held(Key.LeftShift) || Input.Held(Key.RightShift);
        if (Input.PressedOrRepeated(Key.Z) && !shift)
            editor!.Undo();
        else if (Input.PressedOrRepeated(Key.Y) || Input.PressedOrRepeated(Key.Z))
            editor!.Redo();
        else if (Input.Pressed(Key.S))
            Save();
        else if (Input.Pressed(Key.C))
            editor!.Copy();
        else if (Input.Pressed(Key.V))
            editor!.Paste();
        else if (Input.Pressed(Key.D))
            editor!.Duplicate();
    }

    void ToggleEnvironment()
    {
        environment.Toggle();
        Refresh();
    }

    void Save() => TrySave();

    bool TrySave()
    {
        if (editor == null)
            return false;
        try
        {
            editor!.Save();
            Ui.ShowInfo(T("EditorSaved"));
            Refresh();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Ui.ShowSmallInfoModal(T("EditorNotSaved", error.Message));
            return false;
        }
    }

    /// <summary>Starts a test drive from where the camera looks; afterwards the player returns to the editor.</summary>
    void Drive()
    {
        if (editor == null)
            return;
        editor!.StartInView();
        editor.Draft.Choose();
        editor.Draft.Autosave();
        GameStateManager.BeginTestDrive();
        Ui.Travel.LoadLevel(LevelList.PlayersLevelNumber);
    }

    void AskToLeave()
    {
        if (environment.IsOpen && Input.Pressed(Key.Escape))
            ToggleEnvironment();
        else if (editor == null || editor!.Draft.History.IsSaved)
            Leave();
        else
            leaving.Active = true;
    }

    void SaveAndLeave()
    {
        if (TrySave())
            Leave();
    }

    void Leave()
    {
        editor.Living()?.Draft.Close();
        Session.Current.LeaveEditor(true);
        Ui.Travel.GoToMainMenu();
    }
}
