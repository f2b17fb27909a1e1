namespace Vostrane.Game;

/// <summary>
/// Maps a range of raw heights to one of the land's heights. A wide range that becomes a narrow one is a plain.
/// </summary>
public readonly record struct LayerDefinition(float InputRange, float OutputRange);
