namespace Vostrane.Game;

/// <summary>The player's bottles of nitrous, as far as his engine needs to know them.</summary>
public interface INitrousBottles
{
    int Left { get; }

    void Use(int bottles);
}
