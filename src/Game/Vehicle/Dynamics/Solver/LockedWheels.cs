namespace Vostrane.Game;

/// <summary>What the wheels of a locked differential share: their mean spin in radians per second, and the newton metres that resist each.</summary>
public readonly record struct LockedWheels(float Spin, float Resistance);
