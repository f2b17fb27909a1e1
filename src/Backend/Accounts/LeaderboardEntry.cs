namespace Vostrane.Backend;

/// <summary>A place on a board, counted from 0. Who has no name stays without.</summary>
public sealed record LeaderboardEntry(string? DisplayName, int Position, int StatValue);
