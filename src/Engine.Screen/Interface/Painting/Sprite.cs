namespace Vostrane.Engine;

/// <summary>A small image for buttons and texts: a drawn icon, sharp at any size, or a texture.</summary>
public sealed class Sprite : Asset
{
    static readonly Dictionary<string, Sprite> icons = [];

    public Texture? Texture { get; private init; }

    /// <summary>An icon of Interface/icons.txt by name, such as "gear"; a missing one is shown as an empty box.</summary>
    public static Sprite Icon(string name)
    {
        if (!icons.TryGetValue(name, out Sprite? icon))
            icons[name] = icon = new Sprite { Name = name };
        return icon;
    }

    public static Sprite Of(Texture texture) => new() { Name = texture.Name, Texture = texture };
}
