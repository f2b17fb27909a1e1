namespace Vostrane.Engine;

/// <summary>A small picture for buttons and texts: a drawing from the icon list, sharp at any size, or a texture.</summary>
public sealed class Sprite : Asset
{
    public Texture? Texture { get; init; }

    /// <summary>Outline in the notation of SVG paths, on a field of 24 by 24.</summary>
    public string Outline { get; init; } = "";

    /// <summary>An icon by name, such as "gear"; a missing one is shown as an empty box.</summary>
    public static Sprite Icon(string name) => new() { Name = name };

    public static Sprite Of(Texture texture) => new() { Name = texture.Name, Texture = texture };
}
