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
        (Joined(), HasJoined),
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
    /// <param name="isSeen">Answers for the id of a notice whether this game sees for itself what it says.</param>
    public static string? Read(string text, string sender, bool isMaster, Predicate<string> isSeen)
    {
        text = text.Trim(' ').Replace("</color>", "");
        if (isMaster && text == "A crate will appear in less than 30 seconds!")
            return isSeen(CrateSoon) ? T(CrateSoon) : null;
        if (isMaster && text == "A new crate has spawned!")
            return isSeen(CrateThere) ? T(CrateThere) : null;
        foreach ((Regex form, string id) in forms)
            if (form.Match(text) is { Success: true } match)
                return isSeen(id)
                    ? T(id, sender, match.Groups["time"].Value, match.Groups["speed"].Value)
                    : null;
        return null;
    }

    const string CrateSoon = "RoomCrateSoon";
    internal const string CrateThere = "RoomCrateThere";
    const string HasJoined = "RoomJoined";

    /// <summary>
    /// Raised for a notice about crates or drag races, with the id of its text and the vehicle of the player whose game has
    /// sent it. It is shown if one of the answers is that this game sees the same.
    /// </summary>
    internal static event Func<string, VehicleInfo, bool>? Doubted;

    /// <summary>
    /// Whether this game sees for itself what a notice from another one says. A changed game could otherwise tell of crates and
    /// results that don't exist, and it would look as if this game said so.
    /// </summary>
    /// <param name="id">Id of the notice's text.</param>
    /// <param name="by">Vehicle of the player whose game has sent it.</param>
    public static bool IsSeen(string id, VehicleInfo by)
    {
        Conduct? conduct = RoomConnection.Current.Living()?.Conduct;
        return id switch
        {
            HasJoined => conduct?.Allows(by.networkView!.creator, "joining", 1, 0) != false,
            CrateSoon => conduct?.Allows(0, "crates", 2, 0.03) != false,
            _ => Doubted is { } asked
                && Array.Exists(
                    asked.GetInvocationList(),
                    sees => ((Func<string, VehicleInfo, bool>)sees)(id, by)
                )
                && (id != CrateThere || conduct?.Allows(0, "new crates", 2, 0.03) != false),
        };
    }
}
