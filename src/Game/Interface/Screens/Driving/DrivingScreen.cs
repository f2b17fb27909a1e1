/*
 * Assembles the driving screen under one root and hands its pieces to the ControlUIManager and the
 * MissionHud, which work them afterwards. Build creates these two first, since the other methods
 * write to them, then the two sides, the switches, the corner and the mission's figures. Its last
 * steps look pieces up by name or through the manager's fields, so they must follow the calls that
 * create them. A renamed "Switches", "Corner" or "Mission" has to be changed in those lookups too.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The driving screen: gauges, the vehicle's switches, and on both sides controls for fingers and mouse.</summary>
static partial class DrivingScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        // The keys belong to the vehicle here.
        root.Add<CanvasGroup>().TakesKeys = false;
        TouchpadUiFinder.AddTo(root);
        ControlUIManager hud = root.Add<ControlUIManager>();
        ui.controlUIManager = hud;
        MissionHud mission = root.Add<MissionHud>();
        // Holds the pedals, steering and gears of both sides, so that they can be treated as one.
        // The dashboards are placed on the root instead.
        GameObject hands = root.AddLayer("Hands");
        Side right = new(hud, root, hands, true);
        Side left = new(hud, root, hands, false);
        right.Build();
        left.Build();
        AddSwitches(root, hud, mission);
        hud.PartSliders.Add(root);
        hud.WinchControls.AddPad(root, ui);
        hud.WinchControls.AddReels(root);
        AddCorner(root, hud, mission, ui);
        AddMission(root, hud, mission, ui);
        ObjectiveArrow.Add(root);
        root.Add<ViewName>();
        HandsWatcher watcher = hands.Add<HandsWatcher>();
        watcher.group = hands.Add<CanvasGroup>();
        watcher.hud = hud;
        ToolTip.Add(root);
        // Takes in the groups that exist at this moment, so it has to come after both sides are
        // built.
        Group(ref hud.groupsToChangeOpacityFull, hands.Children);
        Group(ref hud.groupsToChangeOpacityMoreVisible, [root.Find("Switches")!]);
        Group(
            ref hud.groupsToChangeOpacityAlwaysVisible,
            [hud.DashboardL, hud.DashboardR, hud.MapButton, root.Find("Mission")!]
        );
        Keep(root.Find("Switches")!, root.Find("Corner")!, root.Find("Mission")!);
    }

    /// <summary>Buttons and counts change a few times a minute: no need to paint them in each frame.</summary>
    static void Keep(params ReadOnlySpan<GameObject> still)
    {
        foreach (GameObject o in still)
            o.GetOrAdd<CanvasGroup>().KeepsPicture = true;
    }

    /// <summary>
    /// Takes the field by reference because it replaces the whole array. Members without a
    /// CanvasGroup get one.
    /// </summary>
    static void Group(ref CanvasGroup[] groups, IEnumerable<GameObject> members) =>
        groups = [.. members.Select(static m => m.GetOrAdd<CanvasGroup>())];

    /// <summary>What the vehicle can do, with the keys that do it too.</summary>
    static void AddSwitches(GameObject root, ControlUIManager hud, MissionHud mission)
    {
        Row row = root.AddRow("Switches");
        row.Gap = 8;
        row.Get<RectArea>()!.Pin(1, 0, right: -24, down: 24);
        // Has no icon of its own: the text added next takes the icon's place and can show the
        // current range.
        Button range = Add("", Keys.Range, "Y", hud.CycleDriveMode);
        hud.DriveModeSelectorText = range.Object.AddText("4H", TextStyle.Strong);
        Lift(hud.DriveModeSelectorText);
        Button diffs = Add("", Keys.Differentials, "B", hud.ToggleDiffs);
        // Both icons lie on the same spot of one button, and the manager keeps them to show the
        // state. The four of the rear steering below are stacked likewise.
        hud.diffsOpenImage = Icon(diffs, "diffOpen", Tone.Normal);
        hud.diffsLockedImage = Icon(diffs, "diffLocked", Tone.Accent);
        Button rear = Add("", Keys.RearSteering, "↓", hud.CycleRearSteer);
        hud.rwsButtonGo = rear.Object;
        hud.rearSteerImages =
        [
            Icon(rear, "rearOff", Tone.Normal),
            Icon(rear, "rearCounter", Tone.Accent),
            Icon(rear, "rearSame", Tone.Accent),
            Icon(rear, "rearManual", Tone.Accent),
        ];
        hud.CrawlImageToGreen = Add("crawl", Keys.Crawl, "→", hud.CycleCrawl);
        hud.CruiseImageToGreen = Add("cruise", Keys.Cruise, "←", hud.CycleCruiseControl);
        Add("lights", Keys.Lights, "↑", hud.ToggleLights);
        Add("camera", Keys.Camera, "View", hud.RelayCycleCamera);
        hud.PartSliders.AuxButton = Add(
            "movingParts",
            Keys.MovingParts,
            "LS",
            hud.PartSliders.ShowAuxControls
        );
        hud.WinchControls.WinchButtonR = Add(
            "winch",
            Keys.Winch,
            "LS",
            hud.WinchControls.ToggleWinchCam
        ).Object;
        // Has the same icon and key as the button before it but starts hidden, so it can take that
        // button's place while the winch is in use.
        hud.WinchControls.WinchReleaseButtonR = Release(
            "winch",
            Keys.Winch,
            "LS",
            hud.WinchControls.ReleaseWinch
        );
        hud.WinchControls.WinchRearButtonR = Add(
            "winchRear",
            Keys.WinchRear,
            "",
            () => hud.WinchControls.ToggleWinchCam(true)
        ).Object;
        hud.WinchControls.WinchRearReleaseButtonR = Release(
            "winchRear",
            Keys.WinchRear,
            "",
            () => hud.WinchControls.ReleaseWinch(true)
        );
        hud.WinchControls.WinchGetReleasedButtonR = Release(
            "unhook",
            null,
            "",
            hud.WinchControls.GetUnWinched
        );
        // Front first, then rear. Both buttons must exist by now, as the marks are added to them.
        hud.Pedals.WinchAnchors =
        [
            AnchorOn(hud.WinchControls.WinchButtonR),
            AnchorOn(hud.WinchControls.WinchRearButtonR),
        ];
        mission.ResetButton = Add("reset", Keys.Reset, "", hud.RelayResetCar).Object;

        // Adds a switch that is highlighted but hidden, and returns its object so that it can be
        // shown later.
        GameObject Release(string icon, InputAction? key, string pad, Action act)
        {
            Button button = Add(icon, key, pad, act);
            (button.IsChosen, button.Object.Active) = (true, false);
            return button.Object;
        }

        Button Add(string icon, InputAction? key, string pad, Action act)
        {
            Button button = row.Object.AddButton("", act, ButtonKind.Pad, icon);
            // Without a key there is no key label to show, so the button gets an explanation
            // instead.
            if (key is null)
                button.Explanation = T("KeyUnhook");
            else
                button.For(key, pad);
            return button.Square(Room.Tiny);
        }
    }

    /// <summary>Puts something where a button's icon is, above its key.</summary>
    static void Lift(Widget widget)
    {
        widget.Area.Fill();
        // Moves the widget up by 9, since positions are counted downwards, to leave room for the
        // key.
        widget.Area.Offset = new Vector2(0, -9);
        if (widget is Text text)
            text.Across = Align.Centre;
    }

    static GameObject Icon(Button on, string icon, Tone tone)
    {
        Picture picture = on.Object.AddIcon(icon, tone);
        Lift(picture);
        // Must follow Lift, whose Fill would undo it. The area is stretched over the button, so
        // -36 makes it smaller by 18 on each side.
        picture.Area.Size = new Vector2(-36);
        return picture.Object;
    }

    /// <summary>The player holds anchors: he can hook on where nothing grows.</summary>
    static GameObject AnchorOn(GameObject button)
    {
        Picture mark = button.AddIcon("anchor", Tone.Accent);
        // Keeps the mark out of the button's layout, so that it stays in the corner and does not
        // push the icon aside.
        mark.Area.IgnoreLayout = true;
        mark.Area.Pin(1, 0, 22, 22, -5, 5);
        return mark.Object;
    }

    static void AddCorner(GameObject root, ControlUIManager hud, MissionHud mission, UIManager ui)
    {
        GameObject map = new("MiniMap", root);
        map.Add<RectArea>().Pin(0, 0, 220, 220, 24, 24);
        MiniMap.Add(map, false);
        Row row = root.AddRow("Corner");
        // The map ends at 24 + 220 = 244, so the row starts 12 units beside it. Both must change
        // together.
        row.Get<RectArea>()!.Pin(0, 0, right: 256, down: 24);
        Button pause = row.Object.AddButton("", ui.Pause.TogglePause, ButtonKind.Pad, "pause");
        pause.For(Keys.Pause, "Menu").Square(Room.Tiny);
        Button restart = row.Object.AddButton(
            "",
            ui.RunOutcome.AskForRestart,
            ButtonKind.Pad,
            "restart"
        );
        restart.For(Keys.Restart);
        mission.RestartButton = restart.Square(Room.Tiny).Object;
        hud.MapButton = map;
    }

    static void AddMission(GameObject root, ControlUIManager hud, MissionHud mission, UIManager ui)
    {
        Column column = root.AddColumn("Mission");
        (column.Across, column.Gap) = (Align.Centre, 6);
        column.Get<RectArea>()!.Pin(0.5f, 0, down: 20);
        mission.GameTimerText = column.Object.AddText("", TextStyle.Figure);
        Row row = column.Object.AddRow("Counts");
        row.Gap = 28;
        mission.CheckpointsText = Count("flag");
        mission.PlayerPositionText = Count("trophy");
        mission.LapsText = Count("restart");
        mission.DerbyKillsText = Count("star");
        mission.DerbyRemainingText = Count("truck");
        mission.HitpointSlider = column.Object.AddBar(1, Tone.Good).Wide(Room.Small);
        // The component sits on the root and not on the sign, so hiding the sign does not switch
        // the component off.
        ZoneSign zone = root.Add<ZoneSign>();
        zone.sign = column.Object.AddText(T("Derby"), TextStyle.Heading, Tone.Accent).Object;
        zone.sign.Active = false;
        hud.StartTimerText = Centred("", TextStyle.BigFigure);
        ui.InfoLine.Add(root);
        // true includes inactive objects, without which the hidden zone sign would be missed. The
        // loop must come after the texts have been added.
        foreach (Text text in root.Find("Mission")!.GetAllInChildren<Text>(true))
            text.StandsOut = true;
        hud.StartTimerText.Active = false;

        // Adds an icon with a figure beside it and returns the text alone. The pair's row is the
        // text's parent.
        Text Count(string icon)
        {
            Row pair = row.Object.AddRow(icon);
            pair.Object.AddIcon(icon, Tone.Accent);
            return pair.Object.AddText("", TextStyle.Heading);
        }

        GameObject Centred(string text, TextStyle style)
        {
            Text made = root.AddText(text, style);
            made.Area.Pin(0.5f, 0.35f);
            return made.Object;
        }
    }
}
