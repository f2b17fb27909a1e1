namespace Vostrane.Engine;

/// <summary>Locks a folder for one running game; the system releases the lock when the game ends, even after a crash.</summary>
public sealed class FolderLock : IDisposable
{
    readonly FileStream? file;

    FolderLock(FileStream? file) => this.file = file;

    /// <summary>Locks the folder. Null if another running game has locked it.</summary>
    public static FolderLock? Take(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return new(
                new(
                    Path.Combine(folder, "running"),
                    FileMode.OpenOrCreate,
                    FileAccess.ReadWrite,
                    FileShare.None
                )
            );
        }
        catch (IOException e) when (e.HResult is 11 or 35 or unchecked((int)0x80070020))
        {
            // The error codes 11, 35 and 0x80070020 mean "file in use" on Linux, macOS and Windows: another running game has
            // locked this folder.
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A folder that can't be written needs no lock: two games can't harm each other there.
            return new(null);
        }
    }

    public void Dispose() => file?.Dispose();
}
