using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Shows the running mission on the driving screen. In each frame it asks for the mission's status, and updates what has
/// changed.
/// </summary>
sealed class MissionHud
{
    public Text GameTimerText { get; }
    readonly GoldClock gold;
    readonly Text CheckpointsText;
    readonly Text PlayerPositionText;
    public Text LapsText { get; }
    readonly Text DerbyKillsText;
    readonly Text DerbyRemainingText;

    /// <summary>How far the next rival in a race is ahead, or behind a player who leads.</summary>
    readonly Text gap;

    /// <summary>The player's nitrous bottles.</summary>
    readonly Text nitrous;

    /// <summary>How much is left of the bottle that is pushing the vehicle now.</summary>
    readonly Slider push;
    readonly Slider HitpointSlider;
    readonly GameObject ResetButton;
    readonly GameObject RestartButton;

    /// <summary>The notice that is shown inside a derby zone.</summary>
    readonly GameObject zone;

    /// <summary>
    /// A dark box behind the mission's clock, checkpoints and laps: when driving uphill, the bright sign of the next
    /// checkpoint is right behind them.
    /// </summary>
    readonly Box shade;
    MissionStatus? shown;

    /// <summary>Seconds for which a derby's advice can be read before it fades. It is shown once in each countdown.</summary>
    const float Reading = 5;
    bool isExplained;

    /// <summary>Seconds for which a derby's wreck is told: in a fight nobody reads a line that fades at once.</summary>
    const float Telling = 3.5f;

    /// <summary>
    /// Seconds for which the player's place is coloured after he has overtaken somebody (green) or was overtaken (red).
    /// </summary>
    const float Coloured = 2;
    double placeChanged = double.NegativeInfinity;

    /// <summary>Least time in seconds between two messages that the player has taken or lost the lead.</summary>
    const float BetweenLeads = 6;
    double leadTold = double.NegativeInfinity;

    readonly ControlUIManager hud;

    /// <summary>Adds the mission's display to the driving screen.</summary>
    /// <param name="hud">The driving screen, whose line of text tells the player what happens in the mission.</param>
    /// <param name="column">The column to which the mission's clock, checkpoints and laps are added.</param>
    /// <param name="switches">The row to which the button that puts the vehicle upright is added.</param>
    /// <param name="corner">The area to which the button that restarts the mission is added.</param>
    public MissionHud(
        ControlUIManager hud,
        GameObject column,
        GameObject switches,
        GameObject corner,
        UIManager ui
    )
    {
        this.hud = hud;
        Button reset = switches
            .AddSwitch(
                "reset",
                Keys.Reset,
                // The same button changes the camera when it is pressed shortly.
                "View",
                static () => PlayerVehicle.Driver.Living()?.ResetCar()
            )
            .Named("SwitchReset");
        ResetButton = reset.Object;
        // The button that puts the vehicle back is shown only at times. The row ends at the screen's edge, so the button stands before the
        // switches for range and differentials: behind them it would move both away under the mouse.
        ResetButton.SiblingIndex -= 2;
        hud.SwitchWatcher.Add(reset, static () => 0, helps: true);
        RestartButton = corner
            // The same button opens the pause menu when it is pressed shortly.
            .AddSwitch("restart", Keys.Restart, "Menu", ui.RunOutcome.AskForRestart)
            .Object;
        shade = column.Add<Box>();
        (shade.Surface, shade.Enabled) = (Surface.Shade, false);
        GameTimerText = column.AddText("", TextStyle.Figure);
        gold = new(column.AddText("", TextStyle.Body), hud);
        Row row = column.AddRow("Counts");
        row.Gap = 28;
        CheckpointsText = Count("flag");
        PlayerPositionText = Count("trophy");
        PlayerPositionText.Style = TextStyle.Figure;
        LapsText = Count("restart");
        nitrous = Count("nitro");
        // In a row of their own: beside the place they would reach below the switches in the screen's corner.
        row = column.AddRow("Derby");
        row.Gap = 28;
        DerbyKillsText = Count("star");
        DerbyRemainingText = Count("truck");
        nitrous.Object.Parent!.Active = false;
        gap = column.AddText("", TextStyle.Body);
        Row health = column.AddRow("Health");
        health.Object.AddIcon("wrench", Tone.Good);
        HitpointSlider = health.Object.AddBar(1, Tone.Good).Wide(Room.Small);
        push = column.AddBar(1, Tone.Accent).Wide(Room.Small);
        push.Object.Active = false;
        zone = column.AddText(T("Derby"), TextStyle.Heading, Tone.Accent).Object;
        zone.Active = false;
        foreach (Text text in column.GetAllInChildren<Text>(true))
            text.StandsOut = true;

        Text Count(string icon)
        {
            Row pair = row.Object.AddRow(icon);
            pair.Object.AddIcon(icon, Tone.Accent);
            return pair.Object.AddText("", TextStyle.Heading);
        }
    }

    static MissionStatus? Now => MissionController.Current.Living()?.Status;

    /// <summary>
    /// Tells what wins a derby, and which race, run or crawl begins: the result's main button leads straight to the next one.
    /// </summary>
    void Explain(MissionStatus? now)
    {
        if (now is { Derby.Total: > 0 })
            Tell(T("DerbyAdvice"), new Color(1, 1, 1, Reading));
        else if (
            !Session.Current.ftueActive
            && MissionController.Current.Living()?.activatedMission is { } mission
            && (mission.Kind.IsRace || mission is not SpecialMission)
        )
            Tell(new MissionOffer(mission).Title, new Color(1, 1, 1, Reading));
    }

    /// <summary>Updates the mission's display, even if nothing has changed.</summary>
    public void Refresh() => Show(Now);

    /// <summary>Updates the mission's display if something has changed; called in each frame.</summary>
    public void Step()
    {
        if (Now is var now && now != shown)
            Show(now);
        // The advice is shown during the countdown, as the screen is still dark before it.
        bool counts = Countdown.Shown == "3";
        if (counts && !isExplained)
        {
            Explain(now);
            gold.Begin(MissionController.Current.Living()?.activatedMission);
            gold.Show(now?.Seconds);
        }
        isExplained = counts;
        if (PlayerPositionText.Colour is not null && Clock.Time > placeChanged + Coloured)
            PlayerPositionText.Colour = null;
        bool inside = MultiplayerManager.instance.inDerbyZone;
        if (zone.Active != inside)
            zone.Active = inside;
    }

    /// <summary>Shows a mission's status. Without a mission, only the button that puts the vehicle upright is shown.</summary>
    public void Show(MissionStatus? status)
    {
        MissionStatus before = shown ?? default;
        shown = status;
        MissionStatus now = status ?? new MissionStatus { CanReset = true };
        if (now.IsWrecked && !before.IsWrecked)
            Tell(T("Wasted"), new Color(1, 0, 0));
        else if (now.Derby.Running < before.Derby.Running && now.LastOut.Wreck is { } wreck)
            TellWreck(wreck, now.LastOut.Hitter);
        else if (now.Kills > before.Kills)
            Tell(T("Kill", now.Kills), new Color(0, 1, 0));
        else if (now.Arrived > before.Arrived)
            Tell(T("Arrived", now.Arrived, now.Position.Total), Color.White);
        else if (now.CanRestart && before.Position.Place > 0)
            ShowOvertaking(before.Position.Place, now.Position.Place);
        GameTimerText.Object.Active = now.Seconds is not null;
        if (now.Seconds is { } seconds)
            SetTimerText(seconds);
        gold.Show(now.Seconds);
        shade.Enabled = status is not null;
        // Outside derbies, the bar appears with the first damage: a full one told new players nothing.
        HitpointSlider.Object.Parent!.Active =
            shade.Enabled && (now.Derby.Total > 0 || now.Health < 1);
        HitpointSlider.Value = now.Health;
        HitpointSlider.Tone =
            now.Health > 0.5f ? Tone.Good
            : now.Health > 0.25f ? Tone.Warning
            : Tone.Bad;
        (int place, int kills, int running, int field) = now.Derby;
        Set(CheckpointsText, now.Checkpoints);
        Set(PlayerPositionText, now.Position);
        Set(LapsText, now.Laps);
        // The gap follows an overtaking at once, the place a moment later: until then they would contradict each other.
        gap.Object.Active =
            now is { Gap: not null, Position.Total: > 0, CanRestart: true }
            && now.Gap > 0 == now.Position.Place > 1;
        if (now.Gap is { } metres)
            gap.Content = T(
                metres > 0 ? "GapAhead" : "GapBehind",
                Amounts.AddOrdinal(metres > 0 ? now.Position.Place - 1 : 2),
                Labels.Metres(Math.Abs(metres))
            );
        if (field > 0)
        {
            // The player's place in the derby is written like "3rd", so that nobody confuses it with the number of vehicles
            // still running, which is written like "2/4". As long as nobody is wrecked, there are no places. Who still runs
            // is sure of the place that he would get if he were wrecked next, and can only improve on it.
            PlayerPositionText.Object.Parent!.Active = running < field;
            PlayerPositionText.Content =
                now.IsWrecked || running < 2
                    ? T("DerbyPlace", Amounts.AddOrdinal(place))
                    : T("DerbyAtLeast", Amounts.AddOrdinal(running));
        }
        // In a derby the figures are named: nobody has time to guess what a star counts.
        DerbyRemainingText.Object.Parent!.Active = DerbyKillsText.Object.Parent!.Active = field > 0;
        DerbyRemainingText.Content = T("DerbyRunning", running, field);
        DerbyKillsText.Content = T("DerbyWrecked", kills);
        ResetButton.Active = now.CanReset;
        RestartButton.Active = now.CanRestart;
    }

    /// <summary>Tells which rival is out of a derby, and whose wreck it is: the last hit counts.</summary>
    void TellWreck(string wreck, string? hitter) =>
        Tell(
            hitter == null ? T("DerbyOutByYou", wreck) : T("DerbyOut", wreck, hitter),
            hitter == null ? new Color(0.45f, 1, 0.45f, Telling) : new Color(1, 1, 1, Telling)
        );

    /// <summary>Colours the player's place in a race when it has changed, and tells him when he takes or loses the lead.</summary>
    void ShowOvertaking(int before, int now)
    {
        if (now == 0 || now == before)
            return;
        placeChanged = Clock.Time;
        Color colour = now < before ? new Color(0.45f, 1, 0.45f) : new Color(1, 0.45f, 0.35f);
        PlayerPositionText.Colour = colour;
        if (now != 1 && before != 1 || Clock.Time < leadTold + BetweenLeads)
            return;
        leadTold = Clock.Time;
        Tell(T(now == 1 ? "LeadTaken" : "LeadLost"), colour);
    }

    /// <summary>Shows how long nitrous still pushes the vehicle, and tells why it doesn't.</summary>
    public void ShowPush(NitrousPush nitrous)
    {
        if (push.Object.Active != nitrous.IsOn)
            push.Object.Active = nitrous.IsOn;
        if (nitrous.IsOn)
            push.Value = nitrous.Left > 0 ? nitrous.Left / NitrousPush.Seconds : 1;
        if (nitrous.TakeRefusal() is var refusal and not NitrousRefusal.None)
            Tell(T($"Nitrous{refusal}"), new Color(1, 0.85f, 0.3f, 2.5f));
    }

    /// <summary>Shows how many bottles of nitrous the player has; none hides the count.</summary>
    public void ShowNitrous(int bottles)
    {
        if (nitrous.Object.Parent!.Active != bottles > 0)
            nitrous.Object.Parent!.Active = bottles > 0;
        if (nitrous.Content != $"{bottles}")
            nitrous.Content = $"{bottles}";
    }

    void Tell(string text, Color colour) => hud.InfoLine.ShowInfoText(text, colour);

    void SetTimerText(int seconds)
    {
        GameTimerText.Content = $"{seconds / 60}:{seconds % 60:00}";
        GameTimerText.Colour =
            seconds > 20 ? Color.White
            : seconds > 10 ? new Color(1, 0.92156863f, 0.015686275f)
            : new Color(1, 0, 0);
    }

    static void Set(Text text, (int Part, int Total) count)
    {
        text.Object.Parent!.Active = count.Total > 0;
        text.Content = string.Create(CultureInfo.InvariantCulture, $"{count.Part}/{count.Total}");
    }
}
