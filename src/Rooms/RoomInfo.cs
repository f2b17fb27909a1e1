/*
 * Turns a room's lobby entry into an array and back; both methods must keep the same order.
 */
namespace Vostrane.Rooms;

/// <summary>A room as the lobby shows it.</summary>
public sealed record RoomInfo(
    string Name,
    int PlayerCount,
    int MaxPlayers,
    IReadOnlyDictionary<string, object?> Properties
)
{
    internal object?[] ToValues() => [Name, PlayerCount, MaxPlayers, Properties];

    /// <summary>
    /// Gives null unless the array has exactly four values of these types; a null name fails too.
    /// </summary>
    internal static RoomInfo? From(object? values) =>
        values
            is object?[]
                and [
                    string name,
                    int players,
                    int most,
                    IReadOnlyDictionary<string, object?> properties,
                ]
            ? new RoomInfo(name, players, most, properties)
            : null;
}
