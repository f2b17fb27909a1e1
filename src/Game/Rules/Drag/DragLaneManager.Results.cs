using System.Globalization;
using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Results of a drag run: times and speeds on the boards, in the room's chat and in the leaderboards.</summary>
public sealed partial class DragLaneManager
{
    const float KilometresPerHour = 3.6f;
    const float MilesPerHour = KilometresPerHour * 0.62f;

    DragStrip Kind => DragStrip.Of(StripName);

    /// <summary>Formats a time as minutes, seconds and thousandths; dashes for a run without a time.</summary>
    public static string FormatTime(float time)
    {
        if (time < 0)
            return "--:--.--";
        int whole = (int)time;
        return $"{whole / 60:00}:{whole % 60:00}.{(int)((time - whole) * 1000):000}";
    }

    /// <summary>
    /// Whether a run can have taken so little time, given the strip's length and the vehicle's speed at the finish in miles
    /// an hour. Impossible times come from faults or cheating.
    /// </summary>
    public bool ValidateTimeVsSpeed(float timeS, float speedMph)
    {
        bool valid = !(timeS < Kind.Metres / (speedMph * 0.447f) || timeS < Kind.Least);
        Log.Info(
            $"DRAG Time {timeS} for {StripName} at {speedMph} mph is {(valid ? "VALID" : "INVALID")}"
        );
        return valid;
    }

    void Finish()
    {
        if (sender is not { } driver || driver == null)
            return;
        float mph = driver.myBody!.Velocity.Length() * MilesPerHour;
        string speed = mph.ToString("###.##", CultureInfo.InvariantCulture);
        string time = FormatTime(raceTimer);
        string kind = sprayed ? "SPRAY" : "MOTOR";
        ShowTimes(time, speed);
        bool isMine = !MultiplayerManager.InRoom || driver.networkView is { IsMine: true };
        if (MultiplayerManager.InRoom && isMine)
            driver.TellRoom(
                queuedFalseStart ? "<color=red>INFO" : "<color=green>INFO",
                $" finish, on lane {laneSideName} of {StripName}, {(queuedFalseStart ? "invalid time" : "time")}: {time}, speed {speed}mph {kind}{(queuedFalseStart ? " " : "")}</color> "
            );
        Report($"Drag finish {driver.myName}{time}, speed {speed}mph {kind} on lane {StripName}");
        // Missions that lead over the strip don't wait for its lights.
        bool passes =
            queuedFalseStart && MissionController.Current is { restrictMissionStarts: true };
        if (isMine && driver.active && !driver.aiCar && !passes)
            TellDriver(time, driver.myBody.Velocity.Length() * KilometresPerHour);
        if (queuedFalseStart || !isMine || !ranked || StripName.Contains("water"))
            return;
        int ms = (int)(timer * 1000) - (int)(reactionTimer * 1000);
        if (!ValidateTimeVsSpeed(ms / 1000f, mph))
            return;
        BackendLogin.Instance.Rewards.Enter(
            new DragRun(StripName, ms, (int)(100 * mph), sprayed, [.. way])
        );
    }

    /// <summary>Shows the driver his result on the screen, because he has already passed the boards.</summary>
    void TellDriver(string time, float kmh) =>
        Notices.Current?.TellInPassing(
            queuedFalseStart
                ? $"<color=#FF5040FF>{T("FalseStart")}</color>  {time}"
                : $"{time}   {Speed(kmh)}   {T("ReactionTime", FormatTime((float)reactionTimer))}"
        );

    void ReportLaunch()
    {
        if (sender is not { } driver || driver == null)
            return;
        string reaction = FormatTime((float)reactionTimer);
        if (!raceOn)
            queuedFalseStart = true;
        if (MultiplayerManager.InRoom && myLane)
            driver.TellRoom(
                raceOn ? "<color=green>INFO" : "<color=red>INFO",
                raceOn
                    ? $" launch, RT: {reaction}, lane {laneSideName} {StripName} </color>"
                    : $" launched, false start, lane {laneSideName} of {StripName} </color>"
            );
        Report(
            $"Drag start {driver.myName}, reaction time {reaction} on lane {laneSideName} of {StripName}"
        );
    }

    static void Report(string text) =>
        GameEventLogger.LogEvent(GameEventLogger.eventType.Drag, text);
}
