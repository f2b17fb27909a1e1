namespace Vostrane.Game;

/// <summary>
/// One section of the curve that maps generated terrain heights to final ones. A wide input range with a narrow output range
/// makes a plain.
/// </summary>
public readonly record struct LayerDefinition(float InputRange, float OutputRange);
