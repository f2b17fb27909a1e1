namespace Vostrane.Server;

/// <summary>The server's command-line options.</summary>
public sealed record ServerOptions
{
    public const int DefaultPort = 47121;

    public const string Help = """
        Usage: ./serve [options]            be the server for accounts, boards, levels and rooms
               ./serve [options] COMMAND    tell the running server something

          gift PLAYER points N              lays something ready for the player's next visit; also
                                            multiplier N (in hundredths), truck MODEL, letter "TEXT"
          rename PLAYER NAME DAYS           forces a name on a player
          ban PLAYER rooms|chat|touch DAYS REASON    0 days lift the ban
          reports                           lists what players have reported, most reports first
          remove ITEM                       takes a shared item away
          figures                           players that are here, and rooms

        A player's id stands on his account page, and in the reports. The options:

          --port N            where players come in (47121)
          --data DIR          where the server keeps everything
          --address NAME      what other servers and players of a cluster call this machine
          --redis HOST:PORT   how several machines find each other; they need one database

        Several machines share a PostgreSQL database, which VOSTRANE_DATABASE names: "Host=...;Username=...;Password=..."
        """;

    /// <summary>Port to which players connect; 0 for any free one.</summary>
    public int Port { get; init; } = DefaultPort;

    public string Data { get; init; } =
        Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.Create
            ),
            "vostrane-server"
        );

    /// <summary>Address at which players and the cluster's other machines reach this one; empty for a single server.</summary>
    public string Address { get; init; } = "";

    /// <summary>
    /// Connection string of the store through which the machines of a cluster find each other; empty for a single server.
    /// </summary>
    public string Redis { get; init; } = "";

    /// <summary>The connection string for PostgreSQL; empty for a SQLite file in the data folder.</summary>
    public string Postgres { get; init; } = "";

    /// <summary>Folder with the rules for players' accounts: prices, gifts and the like.</summary>
    public string Content { get; init; } = Path.Combine(Engine.Resources.Folder, "Backend");

    /// <summary>Words of an administrator's command for the server that is already running; empty to start a server.</summary>
    public string[] Command { get; init; } = [];

    /// <summary>Reads the options; throws an <see cref="ArgumentException"/> that names a wrong one.</summary>
    public static ServerOptions Parse(string[] words)
    {
        ServerOptions options = new()
        {
            Postgres = Environment.GetEnvironmentVariable("VOSTRANE_DATABASE") ?? "",
        };
        for (int i = 0; i < words.Length; i += 2)
        {
            if (!words[i].StartsWith('-'))
                return options with { Command = words[i..] };
            string value =
                i + 1 < words.Length
                    ? words[i + 1]
                    : throw new ArgumentException($"{words[i]} needs a value");
            options = words[i] switch
            {
                "--port" when ushort.TryParse(value, out ushort port) => options with
                {
                    Port = port,
                },
                "--data" => options with { Data = Path.GetFullPath(value) },
                "--address" => options with { Address = value },
                "--redis" => options with { Redis = value },
                _ => throw new ArgumentException($"There is no option {words[i]} {value}"),
            };
        }
        return options.Redis != "" && options.Postgres == ""
            ? throw new ArgumentException(
                "Several machines need one database: VOSTRANE_DATABASE names it"
            )
            : options;
    }
}
