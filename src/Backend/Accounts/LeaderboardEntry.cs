namespace Vostrane.Backend;

/// <summary>A player's position on a leaderboard, counted from 0. The name is null for players without one.</summary>
public sealed record LeaderboardEntry(string? DisplayName, int Position, int StatValue);
