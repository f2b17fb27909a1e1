using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The keys, and how one wants to steer by mouse or finger: before the first drive, and from the pause menu.</summary>
static class ControlsScreen
{
    static readonly (string Key, string Pad, string Id)[] keys =
    [
        ("W S", "RT LT", "KeyPedals"),
        ("A D", "L", "KeySteering"),
        ("Space", "RB", "KeyHandbrake"),
        ("U", "Y", "KeyRange"),
        ("X", "B", "KeyDiffs"),
        ("V", "View", "KeyCamera"),
        // Single looks only change between two chase views; those from inside come with quick presses.
        ("V V V", "View ×3", "KeyCockpit"),
        ("B", "RS", "KeyLookBack"),
        ("L", "↑", "KeyLights"),
        ("F", "→", "KeyCrawl"),
        ("Esc", "Menu", "KeyPause"),
        ("R", "", "KeyReset"),
    ];

    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("ControlsTitle"), "", Room.Huge);
        ControlsModalRelay relay = root.Add<ControlsModalRelay>();
        Grid grid = panel.AddGrid(Room.Small, 4);
        foreach ((string key, string pad, string id) in keys)
            grid.Object.AddKeyHint(key, pad, T(id));
        panel.AddDivider();
        Row halves = panel.AddRow("Screen");
        halves.Gap = 24;
        GameObject choices = halves.Object.AddColumn("Choices").Growing().Object;
        choices.AddParagraph(T("ControlsBody"));
        choices.AddGap();
        Row types = Line("ControlType");
        relay.ModalControlTypeBtBtn = Add(types, "ControlButtons", () => relay.SetControlType(1));
        relay.ModalControlTypeTiltBtn = Add(types, "ControlTilt", () => relay.SetControlType(0));
        relay.ModalControlTypeWhlBtn = Add(types, "ControlWheel", () => relay.SetControlType(2));
        Row side = Line("ControlSide");
        relay.ModalControlInvertOffBtn = Add(
            side,
            "SideRight",
            () => relay.SetControlInvert(false)
        );
        relay.ModalControlInvertOnBtn = Add(side, "SideLeft", () => relay.SetControlInvert(true));
        ControlsPreview.Add(halves.Object).Wide(Room.Medium);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        Button done = foot.Object.AddButton(
            T("StartDriving"),
            relay.HideControlModal,
            ButtonKind.Main,
            "play"
        );
        (done.IsBack, done.IsFirst) = (true, true);
        done.Wide(Room.Small);
        root.Add<WhenShown>().Act = () =>
            done.Label = T(
                ui.currentMenu == (int)UIManager.MenusEnum.PauseMenu ? "Ok" : "StartDriving"
            );

        Row Line(string id)
        {
            choices.AddText(T(id), TextStyle.Small, Tone.Quiet);
            return choices.AddRow(id);
        }

        static Button Add(Row row, string id, Action act) => row.Object.AddButton(T(id), act);
    }
}
