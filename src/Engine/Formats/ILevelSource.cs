namespace Vostrane.Engine;

/// <summary>The files of a level, read from a folder of the game's content or from a player's packed file.</summary>
public interface ILevelSource
{
    /// <summary>The level's name as shown in messages.</summary>
    string Name { get; }

    /// <summary>
    /// Reads a part of the level by its file name, such as "heights.bin" or "missions.txt"; null if the level has no such
    /// part. The usual size in bytes is a hint for how much memory to reserve.
    /// </summary>
    ReadOnlyMemory<byte>? Read(string part, int usualSize = 0);
}
