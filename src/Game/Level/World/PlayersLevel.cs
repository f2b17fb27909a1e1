namespace Vostrane.Game;

/// <summary>A level made by a player, read and ready to be edited or driven in.</summary>
public sealed class PlayersLevel(LevelId id, LevelFile file)
{
    /// <summary>The level as its author saved it. Driving uses a copy, so that this one stays unchanged.</summary>
    public LevelFile File => file;

    /// <summary>The level's settings, kept because they are needed in every physics step.</summary>
    public LevelTraits Traits { get; } = LevelTraits.Of(file, id);
}
