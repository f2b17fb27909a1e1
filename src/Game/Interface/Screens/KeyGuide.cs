using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A list of the keys and gamepad buttons for driving, for the screens that explain them.</summary>
static class KeyGuide
{
    /// <summary>
    /// A driving action, the gamepad button for it, the id of the text that describes it, and whether the button has to be
    /// held for it. <c>Icon</c> is the picture on the driving screen's button for the action; empty if there is none.
    /// </summary>
    public readonly record struct Line(
        InputAction Action,
        string Pad,
        string Id,
        bool IsHeld = false,
        string Icon = ""
    );

    public static readonly Line[] Lines =
    [
        new(Keys.Throttle, "RT", "KeyGas"),
        new(Keys.Brake, "LT", "KeyBrake"),
        new(Keys.SteerLeft, "L", "KeyLeft"),
        new(Keys.SteerRight, "L", "KeyRight"),
        new(Keys.Handbrake, "RB", "KeyHandbrake"),
        new(Keys.Nitrous, "LB", "KeyNitrous", Icon: "nitro"),
        new(Keys.GearUp, "A", "KeyGearUp"),
        new(Keys.GearDown, "X", "KeyGearDown"),
        new(Keys.Range, "Y", "KeyRange"),
        new(Keys.Differentials, "B", "KeyDiffs", Icon: "diffOpen"),
        new(Keys.RearSteering, "↓", "KeyRearSteering", Icon: "rearOff"),
        new(Keys.Crawl, "→", "KeyCrawl", Icon: "crawl"),
        new(Keys.Cruise, "←", "KeyCruise", Icon: "cruise"),
        new(Keys.Lights, "↑", "KeyLights", Icon: "lights"),
        new(Keys.Horn, "↑", "KeyHorn", true),
        new(Keys.Camera, "View", "KeyCamera", Icon: "camera"),
        new(Keys.LookBack, "RS", "KeyLookBack"),
        new(Keys.Winch, "LS", "KeyWinch", Icon: "winch"),
        new(Keys.WinchRear, "LS", "KeyWinchRear", true, "winchRear"),
        new(Keys.WinchIn, "↑", "KeyRopeIn", Icon: "winchIn"),
        new(Keys.WinchOut, "↓", "KeyRopeOut", Icon: "winchOut"),
        new(Keys.MovingParts, "LS", "KeyMovingParts"),
        new(Keys.PartForth, "↑", "KeyPartForth"),
        new(Keys.PartBack, "↓", "KeyPartBack"),
        new(Keys.StartMission, "LS", "KeyStartMission"),
        new(Keys.Reset, "View", "KeyReset", true, "reset"),
        new(Keys.Restart, "Menu", "KeyRestart", true, "restart"),
        new(Keys.Chat, "", "KeyChat"),
        new(Keys.Photo, "→", "PhotoMode", true),
        new(Keys.Pause, "Menu", "KeyPause", Icon: "pause"),
    ];

    /// <summary>The name of the gamepad's button for a driving action, such as "RB"; null or empty if it has none.</summary>
    public static string PadOf(InputAction action) =>
        Array.Find(Lines, line => line.Action == action) is { IsHeld: true } held
            ? T("HoldButton", held.Pad)
            : Array.Find(Lines, line => line.Action == action).Pad;

    /// <summary>
    /// Name of the control for an action on the device that the player uses now: a key, a gamepad's button, one of the mouse, or
    /// the picture of the button that he clicks on the screen. Null or empty if the gamepad has no button for it.
    /// </summary>
    public static string NameOf(InputAction action) =>
        Input.PadWasLast ? PadOf(action)
        : !SettingsDataManager.DrivesByMouse || Input.KeysWereLast ? CapOf(action)
        : action == Keys.Throttle ? T("MouseLeft")
        : action == Keys.Brake ? T("MouseRight")
        : action == Keys.Nitrous ? T("MouseWheelUp")
        : action == Keys.Handbrake ? T("MouseWheelDown")
        : action == Keys.Range
            ? $"{PlayerVehicle.Driver.Living()?.axles.Living()?.allWheels.Length ?? 4}H"
        : Array.Find(Lines, line => line.Action == action).Icon is { Length: > 0 } icon
            ? $"<size=150%><sprite=\"currencyAtlas\" name=\"{icon}\"></size>"
        : CapOf(action);

    /// <summary>Whether the player drives with the mouse now. What others do with a key, he does with a button on the screen.</summary>
    public static bool IsForMouse =>
        SettingsDataManager.DrivesByMouse && !Input.KeysWereLast && !Input.PadWasLast;

    /// <summary>Adds a button to a hint that puts the vehicle back, for players who drive with the mouse.</summary>
    public static Button AddPutBack(this GameObject hint, string label) =>
        hint.AddButton(
            label,
            static () => PlayerVehicle.Driver.Living()?.ResetCar(),
            ButtonKind.Normal,
            "reset"
        );

    /// <summary>An action's key as it is written on the keyboard.</summary>
    public static string CapOf(InputAction action) =>
        action.Keys[0] switch
        {
            Key.Escape => "Esc",
            Key.LeftShift or Key.RightShift => "Shift",
            Key.LeftControl or Key.RightControl => "Ctrl",
            Key.LeftAlt or Key.RightAlt => "Alt",
            Key.MouseBack => "M4",
            Key.MouseForward => "M5",
            >= Key.Digit0 and <= Key.Digit9 and var digit => $"{digit - Key.Digit0}",
            var key => key.ToString(),
        };

    /// <summary>
    /// Shows on a button which key and which gamepad button trigger the same action. The action's description becomes the
    /// button's explanation.
    /// </summary>
    public static Button For(this Button button, InputAction action, string pad = "")
    {
        (button.Hint, button.PadHint) = (CapOf(action), pad);
        Line line = Array.Find(Lines, line => line.Action == action);
        button.Explanation = T(line.Id);
        button.PadNote = line.IsHeld ? T("HoldShort") : "";
        return button;
    }
}
