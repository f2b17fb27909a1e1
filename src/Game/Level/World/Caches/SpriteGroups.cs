namespace Vostrane.Game;

/// <summary>A named group of picture paths to choose from.</summary>
public sealed class SpritePathContainer
{
    public string name = "";
    public List<string> spritePaths = [];
}
