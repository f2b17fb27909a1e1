using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A lamp that never moves. `Aim` is the way a spotlight looks, or 0 for one that shines all around; it reaches `Range` metres.</summary>
public readonly record struct StandingLamp(Vector3 Place, Vector3 Aim, float Range);
