using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A place where two colliders touch.</summary>
/// <param name="Normal">Points from the other collider to the one that is told.</param>
/// <param name="Impulse">Newton seconds along the normal in this step.</param>
public readonly record struct ContactPoint(Vector3 Point, Vector3 Normal, float Impulse);
