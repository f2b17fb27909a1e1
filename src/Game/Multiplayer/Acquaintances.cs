using System.Collections;
using System.Text.RegularExpressions;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Players with whom this player has driven for a while. The game knows them by their keys: anybody can take a friend's name
/// before he comes, and is then shown with a question mark.
/// </summary>
public sealed partial class Acquaintances(MultiplayerManager rooms)
{
    const string KnownKey = "knownPlayers";
    const int Most = 1000;

    /// <summary>Minutes in the same room after which a player is remembered.</summary>
    const int LongEnough = 10;

    /// <summary>Marks a player who has the name of a known one. The server lets no name hold such signs.</summary>
    const string Mark = " (?)";

    /// <summary>The id of each known player's key with his name, those met last at the end.</summary>
    readonly List<string> known = TextList.Read(KnownKey);

    /// <summary>The number that the server adds to a name if another player in the room has it.</summary>
    [GeneratedRegex(@" \d+$")]
    private static partial Regex Number();

    static (string Id, string Name) Split(string entry) =>
        entry.Split(' ', 2) is [var id, var name] ? (id, name) : (entry, "");

    /// <summary>
    /// Names already found, by the players' ids and the names that the server gives them. It repeats them whenever a line
    /// breaks, and each search takes a while.
    /// </summary>
    readonly Dictionary<(string, string), string> found = [];

    /// <summary>The name under which the player is shown here.</summary>
    public string NameFor(string userId, string name)
    {
        if (found.Count > Most)
            found.Clear();
        return found.TryGetValue((userId, name), out string? shown)
            ? shown
            : found[(userId, name)] = Find(userId, name);
    }

    string Find(string userId, string name)
    {
        // Other games may send names that this one wouldn't let its player choose.
        name = RoomWords.SanitizeString(name);
        string own = Number().Replace(name, "");
        (string Id, string Name)[] namesakes =
        [
            .. known.Select(Split).Where(one => PlayerName.LookAlike(one.Name, own)),
        ];
        return namesakes.Length == 0 ? name
            : Array.Exists(namesakes, one => one.Id == userId) ? own
            // A second one of that name is known with his number.
            : known.Exists(one => Split(one) is var (id, his) && id == userId && his == name) ? name
            : name + Mark;
    }

    /// <summary>
    /// Warns in the chat of a player who only has the name of a known one, and tells if two have the same name whom this game
    /// doesn't know: either may be the one whom the player expects.
    /// </summary>
    internal void Warn(Player player)
    {
        string name = RoomNames.Bold(player.Name);
        string warning =
            player.Name.EndsWith(Mark) ? Labels.T("RoomNamesake", name)
            : NamesakeOf(player, rooms.Players) is { } first
                ? Labels.T("RoomSameName", RoomNames.Bold(first.Name), name)
            : "";
        if (
            warning.Length > 0
            && RoomConnection.Current.Living()?.Conduct.Allows(0, "namesakes", 4, 0.1) != false
        )
            rooms.Chat.Announce(warning, "red");
    }

    /// <summary>
    /// The player in the room who has taken another's name before him; null if there is none. Two games from one address
    /// deceive nobody.
    /// </summary>
    internal static Player? NamesakeOf(Player player, IEnumerable<Player> others)
    {
        string own = Number().Replace(player.Name, "");
        return own == player.Name || IsUnnamed(own)
            ? null
            : others.FirstOrDefault(other =>
                other.Household != player.Household && PlayerName.LookAlike(other.Name, own)
            );
    }

    /// <summary>Whether a player hasn't chosen a name; many are called like that.</summary>
    static bool IsUnnamed(string name) =>
        PlayerName.LookAlike(name, PlayerNaming.UnnamedPlayer)
        || PlayerName.LookAlike(name, PlayerName.Nameless);

    /// <summary>Remembers the players of the current room once they have been there together for long enough.</summary>
    internal IEnumerator Watch()
    {
        Dictionary<int, int> minutes = [];
        while (true)
        {
            yield return Wait.RealSeconds(60);
            foreach (Player player in rooms.Players)
                if (
                    player.Number != rooms.myActor
                    && !rooms.Blocks.isActorIdBlocked(player.Number)
                    && (minutes[player.Number] = minutes.GetValueOrDefault(player.Number) + 1)
                        == LongEnough
                )
                    Remember(player);
        }
    }

    bool IsTaken(string name) =>
        known.Exists(entry => PlayerName.LookAlike(Split(entry).Name, name));

    internal void Remember(Player player)
    {
        if (IsUnnamed(player.Name))
            return;
        found.Clear();
        known.RemoveAll(entry => Split(entry).Id == player.UserId);
        string name = player.Name.Replace(Mark, "");
        string own = Number().Replace(name, "");
        // The first of that name is shown without the number that the server may give him. For others it stays: somebody could
        // otherwise wait beside him, and then speak in his name.
        if (!IsTaken(own))
            known.Add($"{player.UserId} {own}");
        else if (!IsTaken(name))
            known.Add($"{player.UserId} {name}");
        if (known.Count > Most)
            known.RemoveAt(0);
        TextList.Write(KnownKey, known);
    }
}
