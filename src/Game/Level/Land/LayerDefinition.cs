namespace Vostrane.Game;

/// <summary>
/// One piece of the curve that converts generated heights to final ones. A wide input range with a narrow output range makes
/// a plain.
/// </summary>
public readonly record struct LayerDefinition(float InputRange, float OutputRange);
