using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A position and a direction in the level, such as a starting point or a camera. Angles are in degrees; positive pitch looks
/// down.
/// </summary>
public readonly record struct LevelPoint(Vector3 Position, float Heading, float Pitch = 0);
