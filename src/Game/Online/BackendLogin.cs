namespace Vostrane.Game;

/// <summary>The player's account on the backend. There is none yet, and it says so at once: no files, and no wait.</summary>
public partial class BackendLogin
{
    /// <summary>Texts of the player's files, by name.</summary>
    public readonly Dictionary<string, string?> _entityFileJson = [];

    public static BackendLogin Instance { get; } = new();

    /// <summary>Whether the answer about the player's files is complete.</summary>
    public bool downloadedFiles = true;

    /// <summary>The text of a downloaded file, empty without one.</summary>
    public string GetDownloadedFile(string name) => _entityFileJson.GetValueOrDefault(name) ?? "";
}
