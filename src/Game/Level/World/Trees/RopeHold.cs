namespace Vostrane.Game;

/// <summary>
/// A trunk or stone that a winch rope could be tied to, and the pull in newtons that it withstands. The largest can't be
/// moved at all.
/// </summary>
public readonly record struct RopeHold(Vector3 Place, float Bears = float.PositiveInfinity);
