using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A road that players have laid, stored as the points it runs through. It isn't part of the stored ground, but laid on it
/// each time the level is loaded, so that moving a point leaves no trace.
/// </summary>
/// <param name="Look">The road's material and width, as a number from 0 to 7.</param>
public sealed record LevelRoad(RoadNodeType Type, int Look, List<Vector3> Points)
{
    public const int Looks = 8;
}
