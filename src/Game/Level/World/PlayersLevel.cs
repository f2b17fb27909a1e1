namespace Vostrane.Game;

/// <summary>A level made by a player, read and ready to be edited or driven in.</summary>
public sealed class PlayersLevel(LevelId id, LevelFile file)
{
    /// <summary>The level as its maker left it. A drive takes a copy.</summary>
    public LevelFile File => file;

    /// <summary>What the level said of itself when it was read. Asked in every step, so it is kept.</summary>
    public LevelTraits Traits { get; } = LevelTraits.Of(file, id);
}
