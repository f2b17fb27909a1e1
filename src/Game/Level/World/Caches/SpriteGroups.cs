namespace Vostrane.Game;

/// <summary>Named group of images that players can put on a vehicle's paint, given by their paths.</summary>
public sealed class SpritePathContainer
{
    public string name = "";
    public List<string> spritePaths = [];
}
