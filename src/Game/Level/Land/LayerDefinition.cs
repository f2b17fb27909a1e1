namespace Vostrane.Game;

/// <summary>Which share of the raw heights becomes which share of the land's: wide ranges that become narrow ones are plains.</summary>
public readonly record struct LayerDefinition(float InputRange, float OutputRange);
