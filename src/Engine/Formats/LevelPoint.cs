using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A spot and a direction: a start place, a stand, a camera. Pitch is positive downwards; angles are degrees.</summary>
public readonly record struct LevelPoint(Vector3 Position, float Heading, float Pitch = 0);
