namespace Vostrane.Game;

/// <summary>Named group of images, given by their paths, for the player to choose from.</summary>
public sealed class SpritePathContainer
{
    public string name = "";
    public List<string> spritePaths = [];
}
