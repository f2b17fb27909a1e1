namespace Vostrane.Game;

/// <summary>
/// Shared state of the wheels of a locked differential: their mean spin in radians per second, and the newton metres
/// that resist each.
/// </summary>
public readonly record struct LockedWheels(float Spin, float Resistance);
