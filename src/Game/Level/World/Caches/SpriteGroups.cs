namespace Vostrane.Game;

/// <summary>A named group of picture paths to choose from.</summary>
public sealed class SpritePathContainer
{
    public string name = "";
    public List<string> spritePaths = [];
}

/// <summary>A named group of loaded pictures.</summary>
public sealed class SpriteContainer
{
    public string name = "";
    public List<ImageTexture> sprites = [];
}
