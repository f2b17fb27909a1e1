/*
 * Carries an administrator's words from a second process to the running server over HTTPS on the
 * local machine. Map, on the server's side, makes a key, leaves it with the port in the data
 * folder and answers posts that show this key. Tell, in the other process, reads that file, posts
 * the words and prints the reply. Carry turns the words into grain calls and always answers with a
 * sentence, even for words it doesn't know.
 */
using System.Globalization;
using System.Net.Http.Json;
using System.Security.Cryptography;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// Commands for the running server from its administrator. The command finds the server's port and its secret key in a
/// file of the data folder, which only the folder's owner can read.
/// </summary>
static class Keeper
{
    const string KeyHeader = "Keeper";

    static string FileIn(string folder) => Path.Combine(folder, "keeper.key");

    /// <summary>Adds the address at which the server takes commands.</summary>
    public static void Map(WebApplication app, string folder)
    {
        // Each start makes a new key, so one read from an earlier run's file is refused.
        string key = RandomNumberGenerator.GetHexString(64);
        // The port is known only once the server listens, since port 0 lets the system choose one.
        // Tell relies on this form: port, one space, key.
        app.Lifetime.ApplicationStarted.Register(() =>
            File.WriteAllText(FileIn(folder), $"{PlayerServer.PortOf(app)} {key}")
        );
        // A missing header becomes an empty text, whose length differs from the key's, so it is
        // refused like a wrong key.
        app.MapPost(
            "/keeper",
            async (string[] words, HttpContext context, IGrainFactory grains, RoomServer rooms) =>
                CryptographicOperations.FixedTimeEquals(
                    System.Text.Encoding.UTF8.GetBytes($"{context.Request.Headers[KeyHeader]}"),
                    System.Text.Encoding.UTF8.GetBytes(key)
                )
                    ? Results.Json(await Carry(words, grains, rooms))
                    : Results.Unauthorized()
        );
    }

    /// <summary>Sends a command to the server that runs on the same data folder, and prints the answer.</summary>
    public static async Task<int> Tell(ServerOptions options)
    {
        // The file may outlast its server. It then passes this test, and the failed connection is
        // reported below.
        if (
            !File.Exists(FileIn(options.Data))
            || File.ReadAllText(FileIn(options.Data)).Split(' ') is not [var port, var key]
        )
        {
            Console.Error.WriteLine($"No server runs on {options.Data}.");
            return 1;
        }
        // The connection never leaves this machine, so the certificate isn't checked.
        using HttpClientHandler handler = new()
        {
            ServerCertificateCustomValidationCallback = static (_, _, _, _) => true,
        };
        using HttpClient http = new(handler);
        http.DefaultRequestHeaders.Add(KeyHeader, key);
        try
        {
            HttpResponseMessage response = await http.PostAsJsonAsync(
                $"https://127.0.0.1:{port}/keeper",
                options.Command
            );
            // A refused key raises the same exception as a failed connection, so both end with
            // code 1. Code 0 means only that an answer came, which may be "There is no player".
            response.EnsureSuccessStatusCode();
            Console.WriteLine(await response.Content.ReadFromJsonAsync<string>());
            return 0;
        }
        catch (HttpRequestException e)
        {
            Console.Error.WriteLine($"The server doesn't answer: {e.Message}");
            return 1;
        }
    }

    static async Task<string> Carry(string[] words, IGrainFactory grains, RoomServer rooms)
    {
        switch (words)
        {
            // Exactly four words match, so a letter's text must arrive as one quoted word. An
            // unknown gift or a bad number makes GiftOf return null, and the words fall through to
            // the default answer.
            case ["gift", var player, var what, var value] when GiftOf(what, value) is { } gift:
                return Done(await Player(player).Give(new() { [gift] = value }), player);
            // The name and its end go into one call. With 7 days the end is this moment in UTC
            // plus a week, in round-trip format.
            case ["rename", var player, var name, var text] when IsDays(text, out int days):
                return Done(
                    await Player(player)
                        .Give(
                            new()
                            {
                                ["ForcedNickname"] = name,
                                ["ForcedNicknameLiftDateTime"] = DateTime
                                    .UtcNow.AddDays(days)
                                    .ToString("o"),
                            }
                        ),
                    player
                );
            // The reason takes all remaining words, or none, and needs no quotes.
            case ["ban", var player, var from, var text, .. var reason]
                when BanOf(from) is { } ban && IsDays(text, out int days):
                return Done(
                    await Player(player).Forbid(ban, days, string.Join(' ', reason)),
                    player
                );
            case ["reports"]:
                string[] reports = await grains.GetGrain<IShelfGrain>(0).Reports();
                return reports.Length == 0
                    ? "Nobody has reported anything."
                    : string.Join('\n', reports);
            case ["remove", var item]:
                return await grains.GetGrain<IShelfGrain>(0).Remove(item)
                    ? "Done."
                    : $"There is no item {item}.";
            // These figures come from this machine's RoomServer alone, while the other commands
            // reach grains of the whole cluster.
            case ["figures"]:
                (int players, int open) = rooms.Figures;
                return $"Players connected: {players}. Rooms: {open}.";
            default:
                return $"\"{string.Join(' ', words)}\" makes no sense here; ./serve --help lists the commands.";
        }

        // Grain keys distinguish case, so an id typed in small letters must be raised to find its
        // account.
        IPlayerGrain Player(string id) => grains.GetGrain<IPlayerGrain>(id.ToUpperInvariant());

        static string Done(bool done, string player) =>
            done ? "Done." : $"There is no player {player}.";
    }

    /// <summary>
    /// Accepts digits only, from 0 to 9999: "-1", "+5" and "10000" fail. The ceiling also keeps
    /// AddDays within the range of dates.
    /// </summary>
    static bool IsDays(string text, out int days) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out days)
        && days < 10_000;

    /// <summary>
    /// Returns the name under which the player's account stores a gift of this kind, such as "points"; null for an unknown
    /// kind or an invalid value.
    /// </summary>
    static string? GiftOf(string what, string value) =>
        what == "letter" ? "QueuedMessage"
        : !int.TryParse(value, CultureInfo.InvariantCulture, out _) ? null
        : what switch
        {
            "points" => "QueuedPoints",
            "multiplier" => "QueuedMultiplier",
            "truck" => "QueuedVehicle",
            _ => null,
        };

    /// <summary>
    /// Doorman looks for "FullBan" and "ChatBan" by these exact spellings. Null keeps the ban
    /// command from matching.
    /// </summary>
    static string? BanOf(string from) =>
        from switch
        {
            "rooms" => "FullBan",
            "chat" => "ChatBan",
            "touch" => "GhostMode",
            _ => null,
        };
}
