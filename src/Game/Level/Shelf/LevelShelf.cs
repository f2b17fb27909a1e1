using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>The levels in the player's data folder: a packed file for each, and its thumbnail beside it.</summary>
public static partial class LevelShelf
{
    /// <summary>Letters that a player may type for a level's name; the file is called so too.</summary>
    const int LongestName = 20;

    static string Folder => Path.Combine(DataFolder.Path, "levels");

    /// <summary>
    /// Pattern of names that can't lead out of the folder. Copies of others' levels may have an underscore.
    /// </summary>
    [GeneratedRegex(@"^[A-Za-z0-9_]{1,60}\z")]
    private static partial Regex SafeName();

    public static bool IsName(string name) => SafeName().IsMatch(name);

    /// <summary>Lets only letters and digits into a name that is being typed.</summary>
    public static char CheckLetter(string text, int index, char letter) =>
        char.IsAsciiLetterOrDigit(letter) && text.Length < LongestName ? letter : '\0';

    /// <summary>The path of a level's file.</summary>
    public static string PathOf(string name) =>
        IsName(name)
            ? Path.Combine(Folder, name)
            : throw new ArgumentException($"No level can be called \"{name}\"");

    public static string PictureOf(string name) => PathOf(name) + "t.jpg";

    /// <summary>Whether a name is valid and free for a new level.</summary>
    public static bool IsFree(string name) => IsName(name) && !File.Exists(PathOf(name));

    /// <summary>Stored levels, the one changed last first. Files with unsuitable names are left out.</summary>
    public static IReadOnlyList<CustomLevelEntryInfo> GetStoredLevels()
    {
        DirectoryInfo folder = Directory.CreateDirectory(Folder);
        return
        [
            .. folder
                .EnumerateFiles()
                .Where(static file => IsName(file.Name))
                .Select(ExtractMetadata)
                .OrderByDescending(static level => level.DateModified),
        ];
    }

    static CustomLevelEntryInfo ExtractMetadata(FileInfo file)
    {
        string picture = file.FullName + "t.jpg";
        return new CustomLevelEntryInfo(
            file.Name,
            file.FullName,
            (int)(file.Length / 1024),
            file.LastWriteTime,
            File.Exists(picture) ? picture : ""
        );
    }

    /// <summary>Reads a level and checks it. One that can't be used is an <see cref="InvalidDataException"/>.</summary>
    public static LevelFile Read(string path)
    {
        LevelFile level = LevelFile.Read(Path.GetFileName(path), File.ReadAllBytes(path));
        LevelRules.Check(level);
        return level;
    }

    /// <summary>
    /// Stores a level under its name. A crash or a full disk leaves the file as it was before. A level without a thumbnail gets
    /// its map for one.
    /// </summary>
    public static void Save(LevelFile level)
    {
        Replace(PathOf(level.Name), LevelWriter.Write(level));
        if (!File.Exists(PictureOf(level.Name)))
            SavePicture(level);
    }

    /// <summary>Makes the level's map its thumbnail.</summary>
    public static void SavePicture(LevelFile level)
    {
        LevelFile finished = level.Copy();
        LevelLand.Finish(finished);
        LevelMap.Draw(finished, 512).Save(PictureOf(level.Name));
    }

    /// <summary>Writes a file beside the old one and swaps them.</summary>
    public static void Replace(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string fresh = path + ".new";
        File.WriteAllBytes(fresh, content);
        File.Move(fresh, path, true);
    }

    public static void Delete(string name)
    {
        File.Delete(PathOf(name));
        File.Delete(PictureOf(name));
    }

    /// <summary>Renames a level; false if another one has the new name.</summary>
    public static bool Rename(string name, string newName) => Carry(name, newName, File.Move);

    /// <summary>Copies a level; false if another one has the new name.</summary>
    public static bool Duplicate(string name, string newName) => Carry(name, newName, File.Copy);

    static bool Carry(string name, string newName, Action<string, string> carry)
    {
        if (!IsFree(newName))
            return false;
        carry(PathOf(name), PathOf(newName));
        // A level that once had this name may have left its thumbnail.
        File.Delete(PictureOf(newName));
        if (File.Exists(PictureOf(name)))
            carry(PictureOf(name), PictureOf(newName));
        return true;
    }
}
