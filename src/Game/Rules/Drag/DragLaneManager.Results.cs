using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Results of a drag run: times and speeds on the boards, in the room's chat and in the leaderboards.</summary>
public sealed partial class DragLaneManager
{
    const float KilometresPerHour = 3.6f;
    const float MilesPerHour = KilometresPerHour * 0.62f;

    /// <summary>
    /// Kinds of drag strips, recognized by a part of their name, with leaderboard prefix, length in metres, and the shortest
    /// plausible time in seconds.
    /// </summary>
    static readonly (string Name, string Prefix, float Metres, float Least)[] kinds =
    [
        ("1/4", "Quarter", 402, 3),
        ("1Mile", "Mile", 1610, 5),
        ("1/8-grass", "GrassEighth", 201, 2),
        ("1/8-mud", "MudEighth", 201, 2),
        ("1/8-sand", "SandEighth", 201, 2),
        ("1/8", "", 201, 2),
        ("", "", 0, 0),
    ];

    (string Name, string Prefix, float Metres, float Least) Kind =>
        Array.Find(kinds, kind => StripName.Contains(kind.Name));

    /// <summary>Formats a time as minutes, seconds and thousandths; dashes for a run without a time.</summary>
    public static string FormatTime(float time)
    {
        if (time < 0)
            return "--:--.--";
        int whole = (int)time;
        return $"{whole / 60:00}:{whole % 60:00}.{(int)((time - whole) * 1000):000}";
    }

    /// <summary>Whether a time is plausible for the strip's length and the speed at the finish, in miles an hour.</summary>
    public bool ValidateTimeVsSpeed(float timeS, float speedMph)
    {
        (_, _, float metres, float least) = Kind;
        bool valid = !(timeS < metres / (speedMph * 0.447f) || timeS < least);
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
        if (isMine && driver.active && !driver.aiCar)
            TellDriver(time, driver.myBody.Velocity.Length() * KilometresPerHour);
        if (queuedFalseStart || !isMine || !ranked || StripName.Contains("water"))
            return;
        int ms = (int)(timer * 1000) - (int)(reactionTimer * 1000);
        if (!ValidateTimeVsSpeed(ms / 1000f, mph))
            return;
        string motor = sprayed ? "" : "Motor";
        BackendLogin account = BackendLogin.Instance;
        account.PlayerFigures.UpdatePlayerStat($"{Kind.Prefix}TimeFastest{motor}", -ms);
        account.PlayerFigures.UpdatePlayerStat(
            $"{Kind.Prefix}SpeedFastest{motor}",
            (int)(100 * mph)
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
