using System.Text.RegularExpressions;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Notices that games write into the room's chat by themselves, such as "has joined the game". They are sent in English. Only known
/// notices are accepted, and each player sees them in his own language, with the sender's real name.
/// </summary>
static partial class RoomNotice
{
    /// <summary>
    /// Patterns of the notices as they are sent after the sender's name, with the ids of their translated texts. Named groups
    /// are the values to insert.
    /// </summary>
    static readonly (Regex Form, string Text)[] forms =
    [
        (Joined(), "RoomJoined"),
        (DragFinish(), "RoomDragFinish"),
        (DragInvalid(), "RoomDragInvalid"),
        (DragLaunch(), "RoomDragLaunch"),
        (DragFalseStart(), "RoomDragFalseStart"),
    ];

    [GeneratedRegex(". has joined the game$")]
    private static partial Regex Joined();

    [GeneratedRegex(
        @". finish, on lane (left|right) of .+, time: (?<time>[\d:.]{1,12}), speed (?<speed>[\d.]{0,9})mph (MOTOR|SPRAY)$"
    )]
    private static partial Regex DragFinish();

    [GeneratedRegex(
        @". finish, on lane (left|right) of .+, invalid time: (?<time>[\d:.]{1,12}), speed (?<speed>[\d.]{0,9})mph (MOTOR|SPRAY) $"
    )]
    private static partial Regex DragInvalid();

    [GeneratedRegex(@". launch, RT: (?<time>[\d:.-]{1,12}), lane (left|right) .+ $")]
    private static partial Regex DragLaunch();

    [GeneratedRegex(". launched, false start, lane (left|right) of .+ $")]
    private static partial Regex DragFalseStart();

    /// <summary>Translates a notice for the player. Returns null for a text that no game sends.</summary>
    /// <param name="sender">The sender's name in the room.</param>
    /// <param name="isMaster">Whether the sender is the room's master, who may send notices about the whole room.</param>
    public static string? Read(string text, string sender, bool isMaster)
    {
        text = text.Trim(' ').Replace("</color>", "");
        if (isMaster && text == "A crate will appear in less than 30 seconds!")
            return T("RoomCrateSoon");
        if (isMaster && text == "A new crate has spawned!")
            return T("RoomCrateThere");
        foreach ((Regex form, string id) in forms)
            if (form.Match(text) is { Success: true } match)
                return T(id, sender, match.Groups["time"].Value, match.Groups["speed"].Value);
        return null;
    }
}
