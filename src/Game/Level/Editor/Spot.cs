namespace Vostrane.Game;

/// <summary>Mouse target: a place on the ground, and the ray from the camera that leads there.</summary>
public readonly record struct Spot(Vector3 Ground, Vector3 Eye, Vector3 Way);
