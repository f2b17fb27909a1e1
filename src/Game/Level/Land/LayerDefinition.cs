namespace Vostrane.Game;

/// <summary>
/// Maps part of the generated height range to part of the final one. A wide input range with a narrow output range makes a
/// plain.
/// </summary>
public readonly record struct LayerDefinition(float InputRange, float OutputRange);
