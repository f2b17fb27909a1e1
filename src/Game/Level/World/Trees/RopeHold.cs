namespace Vostrane.Game;

/// <summary>A trunk or a stone that could hold a winch's rope, and the newtons it bears; none can move the largest.</summary>
public readonly record struct RopeHold(Vector3 Place, float Bears = float.PositiveInfinity);
