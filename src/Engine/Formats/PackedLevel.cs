namespace Vostrane.Engine;

/// <summary>
/// A level packed into a single file, as players store theirs. An invalid file throws an <see cref="InvalidDataException"/>.
/// </summary>
public sealed class PackedLevel(string name, byte[] package) : ILevelSource
{
    /// <summary>
    /// The largest size in bytes of a text file in a player's level. The text files of the game's own levels are at most a
    /// fiftieth as long.
    /// </summary>
    const int LongestText = 2 << 20;

    readonly Dictionary<string, byte[]> parts = LevelPackage.Unpack(package);

    public string Name => name;

    public ReadOnlyMemory<byte>? Read(string part, int usualSize)
    {
        // Heights and ground layers are large and read only once, so a part is removed from memory when it is read. Only text
        // files are put back.
        if (!parts.Remove(part, out byte[]? content))
            return null;
        if (!part.EndsWith(".txt", StringComparison.Ordinal))
            return content;
        parts[part] = content;
        return content.Length <= LongestText
            ? content
            : throw new InvalidDataException($"The level's {part} is too long.");
    }
}
