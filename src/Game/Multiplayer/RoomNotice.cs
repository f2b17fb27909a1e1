using System.Text.RegularExpressions;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Lines that games themselves write into the room's chat. They travel in English; only the known ones are believed, and each
/// reader sees them in his own language with the name that the room has for their sender.
/// </summary>
static partial class RoomNotice
{
    /// <summary>
    /// Notices in the form in which they travel after the sender's name, with the ids of their texts. The values are
    /// the named groups.
    /// </summary>
    static readonly (Regex Form, string Text)[] forms =
    [
        (Joined(), "RoomJoined"),
        (FoundCrate(), "RoomFoundCrate"),
        (DragFinish(), "RoomDragFinish"),
        (DragInvalid(), "RoomDragInvalid"),
        (DragLaunch(), "RoomDragLaunch"),
        (DragFalseStart(), "RoomDragFalseStart"),
    ];

    [GeneratedRegex(". has joined the game$")]
    private static partial Regex Joined();

    [GeneratedRegex(". has found a crate!$")]
    private static partial Regex FoundCrate();

    [GeneratedRegex(
        @". finish, on lane (left|right) of .+, time: (?<time>[\d:.]+), speed (?<speed>[\d.]*)mph (MOTOR|SPRAY)$"
    )]
    private static partial Regex DragFinish();

    [GeneratedRegex(
        @". finish, on lane (left|right) of .+, invalid time: (?<time>[\d:.]+), speed (?<speed>[\d.]*)mph (MOTOR|SPRAY) $"
    )]
    private static partial Regex DragInvalid();

    [GeneratedRegex(@". launch, RT: (?<time>[\d:.-]+), lane (left|right) .+ $")]
    private static partial Regex DragLaunch();

    [GeneratedRegex(". launched, false start, lane (left|right) of .+ $")]
    private static partial Regex DragFalseStart();

    /// <summary>The notice as the player reads it, null for a text that no game sends.</summary>
    /// <param name="sender">The sender's name in the room.</param>
    /// <param name="isMaster">The sender speaks for the whole room.</param>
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
