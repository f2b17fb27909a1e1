namespace Vostrane.Game;

/// <summary>The player's nitrous bottles, as seen by the engine.</summary>
public interface INitrousBottles
{
    int Left { get; }

    void Use(int bottles);
}
