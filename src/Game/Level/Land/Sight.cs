namespace Vostrane.Game;

/// <summary>A type of landmark placed beside the tracks of new levels.</summary>
/// <param name="Away">Distance in metres from the middle of the track to the landmark's nearest edge.</param>
/// <param name="Count">Number of these landmarks in a level.</param>
/// <param name="Pieces">Number of pieces in a row along the track, as for fences; 1 for a single object.</param>
public readonly record struct Sight(string Model, float Away, int Count, int Pieces);
