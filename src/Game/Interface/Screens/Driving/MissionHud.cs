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
    readonly Text CheckpointsText;
    readonly Text PlayerPositionText;
    public Text LapsText { get; }
    readonly Text DerbyKillsText;
    readonly Text DerbyRemainingText;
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

    /// <summary>Seconds for which a derby's rules can be read before they fade. They are shown once in each countdown.</summary>
    const float Reading = 3;
    bool isExplained;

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
        ResetButton = switches
            .AddSwitch(
                "reset",
                Keys.Reset,
                "",
                static () => PlayerVehicle.Driver.Living()?.ResetCar()
            )
            .Object;
        RestartButton = corner
            .AddSwitch("restart", Keys.Restart, "", ui.RunOutcome.AskForRestart)
            .Object;
        shade = column.Add<Box>();
        (shade.Surface, shade.Enabled) = (Surface.Shade, false);
        GameTimerText = column.AddText("", TextStyle.Figure);
        Row row = column.AddRow("Counts");
        row.Gap = 28;
        CheckpointsText = Count("flag");
        PlayerPositionText = Count("trophy");
        LapsText = Count("restart");
        DerbyKillsText = Count("star");
        DerbyRemainingText = Count("truck");
        HitpointSlider = column.AddBar(1, Tone.Good).Wide(Room.Small);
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

    /// <summary>Updates the mission's display, even if nothing has changed.</summary>
    public void Refresh() => Show(Now);

    /// <summary>Updates the mission's display if something has changed; called in each frame.</summary>
    public void Step()
    {
        if (Now is var now && now != shown)
            Show(now);
        // The rules are shown during the countdown, as the screen is still dark before it.
        bool counts = now is { Derby.Total: > 0 } && Countdown.Shown == "3";
        if (counts && !isExplained)
            Tell(T("DerbyRules"), new Color(1, 1, 1, Reading));
        isExplained = counts;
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
        else if (now.Kills > before.Kills)
            Tell(T("Kill"), new Color(0, 1, 0));
        else if (now.Arrived > before.Arrived)
            Tell(T("Arrived", now.Arrived, now.Position.Total), Color.White);
        GameTimerText.Object.Active = now.Seconds is not null;
        if (now.Seconds is { } seconds)
            SetTimerText(seconds);
        shade.Enabled = HitpointSlider.Object.Active = status is not null;
        HitpointSlider.Value = now.Health;
        (int place, int kills, int running, int field) = now.Derby;
        Set(CheckpointsText, now.Checkpoints);
        Set(PlayerPositionText, now.Position);
        Set(LapsText, now.Laps);
        if (field > 0)
        {
            // The player's place in the derby is written like "3rd", so that nobody confuses it with the number of vehicles
            // still running, which is written like "2/4".
            PlayerPositionText.Object.Parent!.Active = true;
            PlayerPositionText.Content = Amounts.AddOrdinal(place);
        }
        Set(DerbyRemainingText, (running, field));
        DerbyKillsText.Object.Parent!.Active = field > 0;
        DerbyKillsText.Content = $"{kills}";
        ResetButton.Active = now.CanReset;
        RestartButton.Active = now.CanRestart;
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
