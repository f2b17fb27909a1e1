using System.Text.RegularExpressions;

namespace Vostrane.Game;

/// <summary>The levels in the player's data folder: a packed file for each, and its thumbnail beside it.</summary>
public static partial class LevelShelf
{
    /// <summary>Greatest length of a level name that a player types. The file gets the same name.</summary>
    const int LongestName = 20;

    static string Folder => Path.Combine(DataFolder.Path, "levels");

    /// <summary>
    /// Pattern of valid level names, which can't lead to another folder. Copies of other players' levels may contain
    /// underscores.
    /// </summary>
    [GeneratedRegex(@"^[A-Za-z0-9_]{1,60}\z")]
    private static partial Regex SafeName();

    public static bool IsName(string name) => SafeName().IsMatch(name);

    /// <summary>Filter for the name input field: accepts only letters and digits.</summary>
    public static char CheckLetter(string text, int index, char letter) =>
        char.IsAsciiLetterOrDigit(letter) && text.Length < LongestName ? letter : '\0';

    public static string PathOf(string name) =>
        IsName(name)
            ? Path.Combine(Folder, name)
            : throw new ArgumentException($"No level can be called \"{name}\"");

    public static string PictureOf(string name) => PathOf(name) + "t.jpg";

    /// <summary>Whether a name is valid and free for a new level.</summary>
    public static bool IsFree(string name) => IsName(name) && !File.Exists(PathOf(name));

    /// <summary>Stored levels, most recently changed first. Files with unsuitable names are left out.</summary>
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

    /// <summary>Reads a level and checks it. Throws an <see cref="InvalidDataException"/> if the level can't be used.</summary>
    public static LevelFile Read(string path)
    {
        LevelFile level = LevelFile.Read(Path.GetFileName(path), File.ReadAllBytes(path));
        LevelRules.Check(level);
        return level;
    }

    /// <summary>
    /// Stores a level under its name. If the game crashes or the disk is full, the old file stays intact. A level without a
    /// thumbnail gets an image of its map.
    /// </summary>
    public static void Save(LevelFile level)
    {
        Replace(PathOf(level.Name), LevelWriter.Write(level));
        if (!File.Exists(PictureOf(level.Name)))
            SavePicture(level);
    }

    /// <summary>Stores an image of the level's map as its thumbnail.</summary>
    public static void SavePicture(LevelFile level)
    {
        LevelFile finished = level.Copy();
        LevelLand.Finish(finished);
        LevelMap.Draw(finished, 512).Save(PictureOf(level.Name));
    }

    /// <summary>Replaces a file safely: writes the new content to a second file first, then renames that over the old one.</summary>
    public static void Replace(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string fresh = path + ".new";
        File.WriteAllBytes(fresh, content);
        File.Move(fresh, path, true);
    }

    public static void Delete(string name)
    {
        if (File.Exists(PathOf(name)))
            Log.Info($"File deleted: {PathOf(name)}");
        else
            Log.Warning($"File not found: {PathOf(name)}");
        File.Delete(PathOf(name));
        File.Delete(PictureOf(name));
    }

    /// <summary>
    /// Renames a level. Returns false if the new name is invalid or already taken. If the level's file is gone, nothing
    /// happens.
    /// </summary>
    public static bool Rename(string name, string newName) => Carry(name, newName, File.Move);

    /// <summary>Copies a level under a new name. Returns false if that name is invalid or already taken.</summary>
    public static bool Duplicate(string name, string newName) => Carry(name, newName, File.Copy);

    static bool Carry(string name, string newName, Action<string, string> carry)
    {
        if (!IsFree(newName))
            return false;
        if (!File.Exists(PathOf(name)))
        {
            Log.Warning($"File not found: {PathOf(name)}");
            return true;
        }
        carry(PathOf(name), PathOf(newName));
        // An earlier level with the new name may have left its thumbnail behind.
        File.Delete(PictureOf(newName));
        if (File.Exists(PictureOf(name)))
            carry(PictureOf(name), PictureOf(newName));
        return true;
    }
}
