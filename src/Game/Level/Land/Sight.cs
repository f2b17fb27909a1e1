namespace Vostrane.Game;

/// <summary>Landmark beside the tracks of new levels.</summary>
/// <param name="Away">Metres from the track's middle to its nearest edge.</param>
/// <param name="Count">How many a level has.</param>
/// <param name="Pieces">Pieces in a row along the track; 1 for a single thing.</param>
public readonly record struct Sight(string Model, float Away, int Count, int Pieces);
