namespace Vostrane.Engine;

/// <summary>The two kinds of road that players lay.</summary>
public enum RoadNodeType
{
    Primary = 0,
    Dirt = 1,
}
