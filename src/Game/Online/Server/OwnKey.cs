using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Private key that identifies this player to servers and other players. It is stored in a file that only its owner may read.
/// </summary>
public static class OwnKey
{
    /// <summary>The preference in which older games kept the key, readable by everybody.</summary>
    const string OldPreference = "roomKey";

    static string File => Path.Combine(DataFolder.Path, "player.key");

    /// <summary>Reads the player's key, or creates one if there is none yet.</summary>
    public static PlayerKey Read()
    {
        if (
            System.IO.File.Exists(File)
            && PlayerKey.Read(System.IO.File.ReadAllText(File)) is { } known
        )
            return known;
        PlayerKey key = PlayerKey.Read(Preferences.GetText(OldPreference)) ?? PlayerKey.Create();
        Write(key);
        Preferences.Delete(OldPreference);
        return key;
    }

    public static void Delete() => System.IO.File.Delete(File);

    static void Write(PlayerKey key)
    {
        Directory.CreateDirectory(DataFolder.Path);
        FileStreamOptions options = new() { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using StreamWriter writer = new(File, options);
        writer.Write(key.Secret);
    }
}
