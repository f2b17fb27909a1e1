namespace Vostrane.Game;

/// <summary>The point on the ground that the mouse points at, and the ray from the camera to it.</summary>
public readonly record struct Spot(Vector3 Ground, Vector3 Eye, Vector3 Way);
