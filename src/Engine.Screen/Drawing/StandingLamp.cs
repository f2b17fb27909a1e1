using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A lamp that never moves. `Aim` is the direction of a spotlight, or 0 for a lamp that shines all around; its light reaches
/// `Range` metres.
/// </summary>
public readonly record struct StandingLamp(Vector3 Place, Vector3 Aim, float Range);
