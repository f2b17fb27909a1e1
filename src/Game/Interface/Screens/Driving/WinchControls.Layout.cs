using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What stands where.</summary>
public sealed partial class WinchControls
{
    /// <summary>The free part of the screen while a winch is aimed: taps there choose what it hooks on to.</summary>
    internal void AddPad(GameObject root, UIManager ui)
    {
        NormalTouchpad = root.Find("Touchpad0")!;
        GameObject pad = root.AddLayer("WinchTouchpad");
        pad.Active = false;
        pad.Add<TouchPad>();
        pad.Add<TouchpadUiFinder>();
        WinchTouchpad = pad;
        WinchAim = pad.Add<WinchAim>();
        WinchAim.ui = ui;
        WinchAim.marks = [.. Enumerable.Range(0, WinchAim.Most).Select(_ => AddMark())];

        Text label = pad.AddText("", TextStyle.Strong);
        (label.Area.AnchorMin, label.Area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        (label.StandsOut, WinchAim.label) = (true, label);
        pad.AddKeyHints()
            .Add(
                $"{KeyGuide.CapOf(Keys.SteerLeft)} {KeyGuide.CapOf(Keys.SteerRight)}",
                "← →",
                T("WinchChoose")
            )
            .Add(KeyGuide.CapOf(Keys.Winch), "LS", T("WinchHook"))
            .Add(KeyGuide.CapOf(Keys.WinchOut), "↓", T("WinchLeave"))
            .Area.Pin(0.5f, 1, down: -28);

        Picture AddMark()
        {
            Picture mark = pad.AddIcon("winchMark");
            (mark.Area.AnchorMin, mark.Area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            mark.Object.Active = false;
            return mark;
        }
    }

    /// <summary>For each end of the vehicle a row that shows while its winch is hooked on.</summary>
    internal void AddReels(GameObject root)
    {
        Column column = root.AddColumn("Winches");
        (column.Across, column.Gap) = (Align.Centre, 10);
        column.Get<RectArea>()!.Pin(0.5f, 1, down: -24);
        (WinchRearButtonFR, WinchRearButtonBR) = AddRow("winchRear", true);
        (WinchButtonFR, WinchButtonBR) = AddRow("winch", false);

        (Button Wind, Button Pay) AddRow(string icon, bool rear)
        {
            Row row = column.Object.AddRow(icon);
            (row.Gap, row.Padding) = (10, new Vector2(14, 8));
            row.Object.Add<Box>().Surface = Surface.Shade;
            Button pay = Add("winchOut", "H", "↓", () => WinchBackward(rear));
            row.Object.AddIcon(icon).Area.Size = new Vector2(44);
            Button wind = Add("winchIn", "J", "↑", () => WinchForward(rear));
            row.Object.Active = false;
            return (wind, pay);

            Button Add(string sign, string key, string pad, Action act)
            {
                Button made = row.Object.AddButton("", act, ButtonKind.Pad, sign);
                (made.Hint, made.PadHint) = (key, pad);
                made.Area.Size = new Vector2(96);
                return made;
            }
        }
    }
}
