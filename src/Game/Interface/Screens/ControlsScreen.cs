using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>Settings for keys and for steering by mouse or finger, shown from the pause menu.</summary>
sealed class ControlsScreen : Screen
{
    readonly List<(KeyField Field, InputAction Action)> fields = [];

    /// <summary>Whether the player has changed keys, so that other screens must update the key names on their buttons.</summary>
    bool isChanged;

    public ControlsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("ControlsTitle"), "", Room.Huge);
        panel.AddParagraph(T("ControlsBody"));
        Tabs tabs = panel.AddTabs();
        Grid grid = panel.AddGrid(Room.Small, 4);
        foreach (KeyGuide.Line line in KeyGuide.Lines)
        {
            KeyField field = grid.Object.AddKey("", KeyGuide.PadOf(line.Action), T(line.Id));
            field.Chosen += key => Change(() => Keys.Choose(line.Action, key));
            fields.Add((field, line.Action));
        }
        Row halves = panel.AddRow("Screen");
        halves.Gap = 24;
        GameObject choices = halves.Object.AddColumn("Choices").Growing().Object;
        choices.AddToggle("ControlsForMouse", controlsForMouse);
        Row types = AddLine("ControlType");
        types.AddOption("ControlButtons", controlType, 1);
        types.AddOption("ControlTilt", controlType, 0);
        types.AddOption("ControlWheel", controlType, 2);
        Row side = AddLine("ControlSide");
        side.AddOption("SideRight", controlInversion, false);
        side.AddOption("SideLeft", controlInversion, true);
        ControlsPreview.Add(halves.Object).Wide(Room.Medium);
        tabs.Add(T("ControlKeys"), grid.Object);
        tabs.Add(T("ControlType"), halves.Object);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddButton(T("UsualKeys"), () => Change(Keys.ChooseUsual), ButtonKind.Plain);
        foot.Object.AddSpace();
        Button done = foot.Object.AddButton(T("Ok"), Close, ButtonKind.Main);
        (done.IsBack, done.IsFirst) = (true, true);
        done.Wide(Room.Small);

        Row AddLine(string id)
        {
            choices.AddText(T(id), TextStyle.Small, Tone.Quiet);
            return choices.AddRow(id);
        }
    }

    void Change(Action change)
    {
        change();
        isChanged = true;
        Refresh();
    }

    void Close()
    {
        Ui.Pause.HideControlModal();
        if (isChanged)
            Ui.RemakeScreens();
    }

    public override void Refresh()
    {
        foreach ((KeyField field, InputAction action) in fields)
            field.Cap = KeyGuide.CapOf(action);
    }
}
