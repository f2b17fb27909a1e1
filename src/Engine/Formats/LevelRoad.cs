using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// A road that players have laid, as the points it runs through. It is no part of the stored ground: it is laid on the bare land
/// each time the level is loaded, so that moving a point leaves no scar.
/// </summary>
/// <param name="Look">0 to 7: what the road is made of and how wide it is.</param>
public sealed record LevelRoad(RoadNodeType Type, int Look, List<Vector3> Points)
{
    public const int Looks = 8;
}
