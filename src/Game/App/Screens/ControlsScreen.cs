/*
 * Builds a dialog with two rows of choices, a list of keys and one button to finish. Each choice
 * calls ControlsModalRelay, which also receives the buttons in its fields. The relay is therefore
 * added before the rows.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Asks before the first drive how one wants to steer, and shows the keys.</summary>
static class ControlsScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("ControlsTitle"), T("ControlsBody"), Room.Huge);
        ControlsModalRelay relay = root.Add<ControlsModalRelay>();
        Row types = panel.AddNamedRow(T("ControlType"));
        // The numbers name the kind of steering, not the place in the row: 1 is buttons, 0 is
        // tilting, 2 is the wheel.
        relay.ModalControlTypeBtBtn = Add(types, "ControlButtons", () => relay.SetControlType(1));
        relay.ModalControlTypeTiltBtn = Add(types, "ControlTilt", () => relay.SetControlType(0));
        relay.ModalControlTypeWhlBtn = Add(types, "ControlWheel", () => relay.SetControlType(2));
        Row side = panel.AddNamedRow(T("ControlSide"));
        relay.ModalControlInvertOffBtn = Add(
            side,
            "SideRight",
            () => relay.SetControlInvert(false)
        );
        relay.ModalControlInvertOnBtn = Add(side, "SideLeft", () => relay.SetControlInvert(true));
        Grid keys = panel.AddGrid(Room.Small, 3);
        // The first text of each pair is shown as it stands, the second is looked up by T. The key
        // names are fixed here, so a changed key binding has to be entered here as well.
        foreach (
            (string key, string id) in (ReadOnlySpan<(string, string)>)
                [
                    ("W A S D", "KeyDrive"),
                    ("Space", "KeyHandbrake"),
                    ("E  Q", "KeyGears"),
                    ("U", "KeyRange"),
                    ("F", "KeyCrawl"),
                    ("V", "KeyCamera"),
                    ("L", "KeyLights"),
                    ("R", "KeyReset"),
                    ("Esc", "KeyPause"),
                ]
        )
            keys.Object.AddKeyHint(key, T(id));
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        // Being both the back button and the first one, it makes going back end in
        // HideControlModal just as a press does.
        Button done = foot.Object.AddButton(T("Ok"), relay.HideControlModal, ButtonKind.Main);
        (done.IsBack, done.IsFirst) = (true, true);
        done.Wide(Room.Small);

        static Button Add(Row row, string id, Action act) => row.Object.AddButton(T(id), act);
    }
}
