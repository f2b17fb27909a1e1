using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>Settings for keys and for steering by mouse or finger, shown before the first drive and from the pause menu.</summary>
sealed class ControlsScreen : Screen
{
    readonly Button done;
    readonly List<(KeyField Field, InputAction Action)> fields = [];
    readonly Text body;
    readonly Button usual;

    /// <summary>Whether the player has changed keys, so that other screens must update the key names on their buttons.</summary>
    bool isChanged;

    public ControlsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("ControlsTitle"), "", Room.Huge);
        body = panel.AddParagraph("");
        Tabs tabs = panel.AddTabs();
        Grid grid = panel.AddGrid(Room.Small, 4);
        foreach (KeyGuide.Line line in KeyGuide.Lines)
        {
            KeyField field = grid.Object.AddKey("", line.Pad, T(line.Id));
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
        usual = foot.Object.AddButton(
            T("UsualKeys"),
            () => Change(Keys.ChooseUsual),
            ButtonKind.Plain
        );
        foot.Object.AddSpace();
        done = foot.Object.AddButton("", Close, ButtonKind.Main, "play");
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
        done.Label = T(
            Ui.currentMenu == (int)UIManager.MenusEnum.PauseMenu ? "Ok" : "StartDriving"
        );
        // Before the first drive, only the most important keys are shown.
        bool isFirst = !Preferences.GetBool("controlsModalDone");
        body.Content = T(isFirst ? "ControlsFirst" : "ControlsBody");
        usual.Object.Active = !isFirst;
        foreach ((KeyField field, InputAction action) in fields)
        {
            field.Cap = KeyGuide.CapOf(action);
            // While a gamepad is used, actions without a button on it are left out of the short list for new players. They
            // can be found in the pause menu.
            bool isUsed = !Input.PadWasLast || KeyGuide.PadOf(action) != "";
            field.Object.Active = !isFirst || isUsed && KeyGuide.First.Contains(action);
        }
    }
}
