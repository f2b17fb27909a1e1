using static Vostrane.Game.Labels;
using static Vostrane.Game.SettingsDataManager;

namespace Vostrane.Game;

/// <summary>The keys, and how one wants to steer by mouse or finger: before the first drive, and from the pause menu.</summary>
sealed class ControlsScreen : Screen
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

    readonly Button done;

    public ControlsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("ControlsTitle"), "", Room.Huge);
        Grid grid = panel.AddGrid(Room.Small, 4);
        foreach ((string key, string pad, string id) in keys)
            grid.Object.AddKeyHint(key, pad, T(id));
        panel.AddDivider();
        Row halves = panel.AddRow("Screen");
        halves.Gap = 24;
        GameObject choices = halves.Object.AddColumn("Choices").Growing().Object;
        choices.AddParagraph(T("ControlsBody"));
        choices.AddGap();
        Row types = AddLine("ControlType");
        types.AddOption("ControlButtons", controlType, 1);
        types.AddOption("ControlTilt", controlType, 0);
        types.AddOption("ControlWheel", controlType, 2);
        Row side = AddLine("ControlSide");
        side.AddOption("SideRight", controlInversion, false);
        side.AddOption("SideLeft", controlInversion, true);
        ControlsPreview.Add(halves.Object).Wide(Room.Medium);
        Row foot = panel.AddRow("Buttons");
        foot.Object.AddSpace();
        done = foot.Object.AddButton("", ui.HideControlModal, ButtonKind.Main, "play");
        (done.IsBack, done.IsFirst) = (true, true);
        done.Wide(Room.Small);

        Row AddLine(string id)
        {
            choices.AddText(T(id), TextStyle.Small, Tone.Quiet);
            return choices.AddRow(id);
        }
    }

    public override void Refresh() =>
        done.Label = T(
            Ui.currentMenu == (int)UIManager.MenusEnum.PauseMenu ? "Ok" : "StartDriving"
        );
}
