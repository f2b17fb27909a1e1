using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A position and a direction: of a starting point, a stand or a camera. Pitch is positive downwards; angles are in degrees.
/// </summary>
public readonly record struct LevelPoint(Vector3 Position, float Heading, float Pitch = 0);
