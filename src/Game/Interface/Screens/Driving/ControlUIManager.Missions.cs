/*
 * Writes the mission figures on the driving screen and decides which of them are visible. The
 * setters only change text, colour or slider value, so they can run while their widget is hidden.
 * CheckForActiveMission hides everything first and then switches on the set for a derby, a race or
 * another mission. That order matters, because a set doesn't clear what another set has left
 * visible, apart from the checkpoints in a derby and the laps in a race.
 */
using System.Globalization;

namespace Vostrane.Game;

public partial class ControlUIManager
{
    public Text GameTimerText = null!;
    public Text CheckpointsText = null!;
    public Text PlayerPositionText = null!;
    public Text LapsText = null!;
    public Text DerbyKillsText = null!;
    public Text DerbyRemainingText = null!;
    public Slider HitpointSlider = null!;
    public GameObject ResetButton = null!;
    public GameObject StartTimerText = null!;
    public GameObject RestartButton = null!;
    public GameObject derbyLogo = null!;

    /// <summary>
    /// Takes whole seconds and splits them by integer division: 65 gives 1 minute and 5 left over,
    /// shown as 1:05. The text is white above 20 seconds, yellow from 20 down to 11, and red from
    /// 10 on.
    /// </summary>
    public void SetTimerText(int timeLimit)
    {
        int minutes = timeLimit / 60;
        GameTimerText.Content = $"{minutes:0}:{timeLimit - 60 * minutes:00}";
        GameTimerText.Colour =
            timeLimit > 20 ? White
            : timeLimit > 10 ? new Color(1, 0.92156863f, 0.015686275f)
            : new Color(1, 0, 0);
    }

    /// <summary>
    /// The total is one more than the length passed in, so 2 and 5 give 2/6.
    /// </summary>
    public void SetCheckpointText(int current, int checkpointsLength) =>
        CheckpointsText.Content = $"{current}/{checkpointsLength + 1}";

    public void SetPositionText(int playerPos, int numberOfCars) =>
        PlayerPositionText.Content = Pair(playerPos, numberOfCars);

    public void SetLapText(int currentLap, int numberOfLaps) =>
        LapsText.Content = Pair(currentLap, numberOfLaps);

    /// <summary>
    /// The ## format prints no digit for zero: 2 and 3 give 2/3, but 0 and 3 give /3.
    /// </summary>
    static string Pair(int a, int b) =>
        string.Create(CultureInfo.InvariantCulture, $"{a:##}/{b:##}");

    public void SetDerbyTexts(int kills, int remaining, int total)
    {
        DerbyKillsText.Content = $"{kills}";
        DerbyRemainingText.Content = $"{remaining}/{total}";
    }

    public void SetHitpointSliderValue(float val) => HitpointSlider.Value = val;

    /// <summary>
    /// Switches the parent of the text, so that whatever stands beside the text in that parent goes
    /// with it. The text must have a parent.
    /// </summary>
    static void ShowAround(Text text, bool show) => text.Object.Parent!.Active = show;

    public void ShowTimerText(bool show) => GameTimerText.Object.Active = show;

    public void ShowHitpointSlider(bool show) => HitpointSlider.Object.Active = show;

    public void ShowCheckpoints(bool show) => ShowAround(CheckpointsText, show);

    public void ShowLaps(bool show) => ShowAround(LapsText, show);

    void ShowPositionText(bool show) => ShowAround(PlayerPositionText, show);

    /// <summary>
    /// Checkpoints are hidden whichever value is passed, so a caller that wants them has to show
    /// them after this call.
    /// </summary>
    public void ShowDerbyTexts(bool show)
    {
        ShowAround(DerbyKillsText, show);
        ShowAround(DerbyRemainingText, show);
        ShowCheckpoints(false);
    }

    public void ShowRaceSet(bool circuit)
    {
        ShowCheckpoints(true);
        ShowPositionText(true);
        ShowHitpointSlider(true);
        ShowLaps(circuit);
    }

    public void ShowDerbySet()
    {
        ShowDerbyTexts(true);
        ShowTimerText(true);
        ShowHitpointSlider(true);
    }

    void ShowMissionSet()
    {
        ShowCheckpoints(true);
        ShowHitpointSlider(true);
        ShowTimerText(true);
    }

    public void HideAllGameTexts()
    {
        ShowCheckpoints(false);
        ShowLaps(false);
        ShowPositionText(false);
        ShowDerbyTexts(false);
        ShowTimerText(false);
        ShowHitpointSlider(false);
    }

    public void ShowHideResetButton(bool state) => ResetButton.Active = state;

    /// <summary>Shows the texts of a mission that was running when the screen went away, and none otherwise.</summary>
    void CheckForActiveMission()
    {
        HideAllGameTexts();
        // Matches only if a controller exists, restricts mission starts and has an activated
        // mission. If one of these is missing, everything stays hidden.
        if (
            MissionController.Current
            is not { restrictMissionStarts: true, activatedMission: { } mission }
        )
            return;
        // The derby is tested first, so a mission with both flags set gets the derby's texts.
        if (mission.derbyMode)
            ShowDerbySet();
        else if (mission.raceSelected)
            ShowRaceSet(mission.isCircuit);
        else
            ShowMissionSet();
    }
}
