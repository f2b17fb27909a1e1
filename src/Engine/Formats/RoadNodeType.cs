namespace Vostrane.Engine;

/// <summary>The kinds of road that players can lay in the level editor: main roads and dirt roads.</summary>
public enum RoadNodeType
{
    Primary = 0,
    Dirt = 1,
}
