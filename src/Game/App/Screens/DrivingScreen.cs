/*
 * Lays out the gauge, the warning lamps and a row of buttons over the running level. The moving
 * parts are stored in the fields of one DashBoard, which has to exist before AddGauge and AddLamps
 * run. The buttons look up the vehicle's controller through Driver at each press, so they follow a
 * change of vehicle.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The driving screen: gauges, the vehicle's switches, and controls for fingers where they are chosen.</summary>
static class DrivingScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        // Keys such as Space belong to the vehicle while driving, so the widgets of this screen
        // don't take them.
        root.GetOrAdd<CanvasGroup>().TakesKeys = false;
        root.AddTouchArea(ui);
        DashBoard board = root.Add<DashBoard>();
        AddGauge(root, board);
        AddLamps(root, board);
        Row top = root.AddRow("Top");
        top.Get<RectArea>()!.Pin(1, 0, right: -28, down: 24);
        top
            .Object.AddButton("", () => Driver(ui)?.cycleCamera(), ButtonKind.Normal, "camera")
            .Hint = "V";
        top
            .Object.AddButton("", () => Driver(ui)?.ToggleHeadlights(), ButtonKind.Normal, "lights")
            .Hint = "L";
        top.Object.AddButton("", () => Driver(ui)?.ResetCar(), ButtonKind.Normal, "reset").Hint =
            "R";
        top.Object.AddButton("", ui.TogglePause, ButtonKind.Normal, "pause").Hint = "Esc";
        // Read once, while the screen is built. If nothing is stored under "STR" the default 1
        // passes the first test, and the touches decide.
        if (Preferences.GetInt("STR", 1) is 0 or 1 or 2 && Input.Touches.Count > 0)
            TouchControls.Build(root, ui);
    }

    /// <summary>
    /// Null without a StartGame, and also when the selected controller is of another type; callers
    /// then do nothing.
    /// </summary>
    internal static MobileCarController? Driver(UIManager ui) =>
        ui.startGame == null
            ? null
            : ui.startGame!.selectedMobileCarController as MobileCarController;

    static void AddGauge(GameObject root, DashBoard board)
    {
        GameObject gauge = new("Tachometer", root);
        // Sits in the lower right corner, 28 in from the side and 260 wide, so it reaches 288
        // inwards. The lamps are pinned at 310, which leaves 22 between them; a wider gauge needs
        // that number raised too.
        gauge.Add<RectArea>().Pin(1, 1, 260, 260, -28, -24);
        board.dial = gauge.Add<Dial>();
        GameObject needle = new("Needle", gauge);
        needle.Add<RectArea>().Fill();
        board.needle = needle.Add<Needle>();
        Column figures = gauge.AddColumn("Figures");
        figures.Get<RectArea>()!.Pin(0.5f, 0.62f);
        (figures.Across, figures.Gap) = (Align.Centre, 0);
        board.speedText = figures.Object.AddText("0", TextStyle.BigFigure);
        board.unitText = figures.Object.AddText("", TextStyle.Caption, Tone.Quiet);
        board.gearText = figures.Object.AddText("N", TextStyle.Heading, Tone.Accent);
    }

    static void AddLamps(GameObject root, DashBoard board)
    {
        Row row = root.AddRow("Lamps");
        row.Get<RectArea>()!.Pin(1, 1, right: -310, down: -34);
        // The lamps are added in the order of DashBoard.Lamps, whose names also serve as text ids.
        foreach (string name in DashBoard.Lamps)
            board.lamps.Add(row.Object.AddText(T(name), TextStyle.Small, Tone.Quiet));
    }
}
