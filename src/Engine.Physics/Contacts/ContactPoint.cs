using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A point where two colliders touch.</summary>
/// <param name="Normal">Direction from the other collider to the one that receives the event.</param>
/// <param name="Impulse">Impulse along the normal in this step, in newton seconds.</param>
public readonly record struct ContactPoint(Vector3 Point, Vector3 Normal, float Impulse);
