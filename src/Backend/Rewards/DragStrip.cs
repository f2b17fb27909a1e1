namespace Vostrane.Backend;

/// <summary>A kind of drag strip that has leaderboards of its own.</summary>
/// <param name="Name">Text that the names of all strips of this kind contain.</param>
/// <param name="Prefix">The beginning of its leaderboards' names.</param>
/// <param name="Least">The shortest believable time in seconds.</param>
public sealed record DragStrip(string Name, string Prefix, float Metres, float Least)
{
    static readonly DragStrip[] kinds =
    [
        new("1/4", "Quarter", 402, 3),
        new("1Mile", "Mile", 1610, 5),
        new("1/8-grass", "GrassEighth", 201, 2),
        new("1/8-mud", "MudEighth", 201, 2),
        new("1/8-sand", "SandEighth", 201, 2),
        new("1/8", "", 201, 2),
        new("", "", 0, 0),
    ];

    /// <summary>The names of all leaderboards for drag runs.</summary>
    public static IReadOnlySet<string> Boards { get; } =
        kinds
            .Where(static kind => kind.Metres > 0)
            .SelectMany(static kind =>
                (string[])[.. kind.BoardsFor(true), .. kind.BoardsFor(false)]
            )
            .ToHashSet();

    /// <summary>The leaderboards for the fastest time and for the highest speed, with or without nitrous.</summary>
    public string[] BoardsFor(bool isSprayed)
    {
        string motor = isSprayed ? "" : "Motor";
        return [$"{Prefix}TimeFastest{motor}", $"{Prefix}SpeedFastest{motor}"];
    }

    /// <summary>
    /// Returns the kind of drag strip to which the strip with this name belongs. For strips without leaderboards, the
    /// result's length is 0.
    /// </summary>
    public static DragStrip Of(string strip) =>
        Array.Find(kinds, kind => strip.Contains(kind.Name))!;
}
