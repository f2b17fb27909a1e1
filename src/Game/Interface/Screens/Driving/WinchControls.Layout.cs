/*
 * Builds the winch controls a single time, in the constructor, which makes the switches for both
 * ends, the pad for aiming and the rows of winding buttons, and stores them in Front, Rear and the
 * other fields. The local functions take a rear flag that their button handlers capture, so both
 * ends share the same code. Much is created hidden; ShowWinchButtons, ShowWinchPad and GetWinched
 * show it later as the state of the winches changes.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Layout of the winch controls.</summary>
sealed partial class WinchControls
{
    /// <summary>
    /// Taps has to be set before AddPad runs, as AddPad hands it on to the WinchAim.
    /// </summary>
    public WinchControls(ControlUIManager hud, GameObject root, GameObject switches, UIManager ui)
    {
        (this.hud, this.ui, Taps) = (hud, ui, new WinchTaps(hud));
        (Button aim, Button release, GameObject anchor) = AddEnd("winch", Keys.Winch, "LS", false);
        (Button aimRear, Button releaseRear, GameObject anchorRear) = AddEnd(
            "winchRear",
            Keys.WinchRear,
            "LS",
            true
        );
        unhook = switches.AddButton("", GetUnWinched, ButtonKind.Pad, "unhook").Square(Room.Tiny);
        (unhook.Explanation, unhook.IsChosen) = (T("KeyUnhook"), true);
        unhook.Object.Active = false;
        // Has to be found under root already. ShowWinchPad then keeps just one of the two touch
        // areas active.
        NormalTouchpad = root.Find("Touchpad0")!;
        WinchTouchpad = root.AddLayer("WinchTouchpad");
        WinchAim = AddPad(WinchTouchpad);
        // Buttons to wind the winches: one row for the rear winch and one for the front winch, each shown while its winch is
        // hooked on.
        Column rows = root.AddColumn("Winches");
        (rows.Across, rows.Gap) = (Align.Centre, 10);
        // Pinned to the same top centre as the key hints of the aiming pad, so ShowWinchPad hides
        // one while it shows the other.
        rows.Get<RectArea>()!.Pin(0.5f, 1, down: -24);
        reels = rows.Object;
        (GameObject reel, Button wind, Button pay) = AddReel(reels, "winchRear", true);
        Rear = new End(aimRear, releaseRear, anchorRear, reel, wind, pay);
        (reel, wind, pay) = AddReel(reels, "winch", false);
        Front = new End(aim, release, anchor, reel, wind, pay);

        (Button, Button, GameObject) AddEnd(string icon, InputAction key, string pad, bool rear)
        {
            // Aim and release share icon and key, and ShowWinchButtons shows at most one of them,
            // depending on InUse.
            Button aim = switches.AddSwitch(icon, key, pad, () => ToggleWinchCam(rear));
            Button release = switches.AddSwitch(icon, key, pad, () => ReleaseWinch(rear));
            hud.SwitchWatcher.Add(aim, static () => 0, helps: true);
            (release.IsChosen, release.Object.Active) = (true, false);
            // A child of the aim button, so it disappears together with it.
            Picture anchor = aim.Object.AddIcon("anchor", Tone.Accent);
            anchor.Area.IgnoreLayout = true;
            anchor.Area.Pin(1, 0, 22, 22, -5, 5);
            return (aim, release, anchor.Object);
        }
    }

    /// <summary>
    /// Adds the touch area that covers the free part of the screen while a winch is aimed: taps there choose what it hooks on
    /// to.
    /// </summary>
    WinchAim AddPad(GameObject pad)
    {
        pad.Active = false;
        pad.Add<TouchPad>();
        pad.Add<TouchpadUiFinder>();
        WinchAim aim = pad.Add<WinchAim>();
        aim.taps = Taps;
        // The spread creates the marks right here, all hidden, so the pool is complete before the
        // pad is first shown.
        aim.marks = [.. Enumerable.Range(0, WinchAim.Most).Select(_ => AddMark())];

        Text label = pad.AddText("", TextStyle.Strong);
        (label.Area.AnchorMin, label.Area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        (label.StandsOut, aim.label) = (true, label);
        // These hints describe what WorkWinch does while aiming; change both together.
        pad.AddKeyHints()
            .Add(
                $"{KeyGuide.CapOf(Keys.SteerLeft)} {KeyGuide.CapOf(Keys.SteerRight)}",
                "← →",
                T("WinchChoose"),
                ""
            )
            .Add(KeyGuide.CapOf(Keys.Winch), "LS", T("WinchHook"), T("MouseClick"))
            .Add(KeyGuide.CapOf(Keys.WinchOut), "↓", T("WinchLeave"), T("MouseRightClick"))
            .Area.Pin(0.5f, 1, down: -28);
        return aim;

        Picture AddMark()
        {
            Picture mark = pad.AddIcon("winchMark");
            (mark.Area.AnchorMin, mark.Area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            mark.Object.Active = false;
            return mark;
        }
    }

    /// <summary>
    /// Seconds up to which a press on a winding button counts as a tap: then the winch runs on by itself. After a longer press
    /// it stops when the button is released.
    /// </summary>
    const float Tap = 0.5f;

    (GameObject Reel, Button Wind, Button Pay) AddReel(GameObject column, string icon, bool rear)
    {
        Row row = column.AddRow(icon);
        (row.Gap, row.Padding) = (10, new Vector2(14, 8));
        row.Object.Add<Box>().Surface = Surface.Shade;
        // The last argument becomes winchSpeed: -1 pays out, 1 winds in.
        Button pay = Add("winchOut", "KeyRopeOut", "H", "↓", -1);
        row.Object.AddIcon(icon).Area.Size = new Vector2(44);
        Button wind = Add("winchIn", "KeyRopeIn", "J", "↑", 1);
        row.Object.Active = false;
        return (row.Object, wind, pay);

        Button Add(string sign, string words, string key, string pad, int way)
        {
            Column named = row.Object.AddColumn(sign);
            (named.Across, named.Gap) = (Align.Centre, 4);
            // No click action, because press and release are handled separately below.
            Button made = named.Object.AddButton("", null, ButtonKind.Pad, sign);
            double pressed = 0;
            made.PointerDown += () =>
            {
                pressed = Clock.RealTime;
                // Reel stops a running winch whichever way is pressed, so going from 1 to -1 takes
                // two presses: 1, 0, -1.
                Reel(rear, way);
            };
            made.PointerUp += () =>
            {
                // Pressed at 10.0 and released at 10.3, the winch runs on; released at 10.8, it
                // stops. Exactly half a second still counts as a tap.
                if (Clock.RealTime > pressed + Tap)
                    Stop(rear);
            };
            (made.Hint, made.PadHint) = (key, pad);
            made.Area.Size = new Vector2(96);
            named.Object.AddText(T(words), TextStyle.Caption);
            return made;
        }
    }
}
