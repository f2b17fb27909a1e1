namespace Vostrane.Engine;

/// <summary>A level in a single file, as players keep theirs. An invalid file ends in an <see cref="InvalidDataException"/>.</summary>
public sealed class PackedLevel(string name, byte[] package) : ILevelSource
{
    /// <summary>Bytes. The longest text of a built-in level has a fiftieth of it.</summary>
    const int LongestText = 2 << 20;

    readonly Dictionary<string, byte[]> parts = LevelPackage.Unpack(package);

    public string Name => name;

    public ReadOnlyMemory<byte>? Read(string part, int usualSize)
    {
        // Heights and surfaces are large and read only once, so they aren't kept.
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
