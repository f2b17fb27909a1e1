namespace Vostrane.Game;

/// <summary>
/// One section of the curve that converts generated terrain heights to the final ones. A wide <c>InputRange</c> with a narrow
/// <c>OutputRange</c> flattens the land to a plain.
/// </summary>
public readonly record struct LayerDefinition(float InputRange, float OutputRange);
