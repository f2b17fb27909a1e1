namespace Vostrane.Game;

/// <summary>Marks a piece of a body or part that keeps its shape in a crash.</summary>
public sealed class NoDamage : Component
{
    [LevelValue]
    public bool marker = true;
}
