namespace Vostrane.Game;

/// <summary>Copies of the player's files at the service. There are none yet, and it says so at once.</summary>
public partial class BackendLogin
{
    /// <summary>Texts of the player's files, by name.</summary>
    public readonly Dictionary<string, string?> _entityFileJson = [];

    /// <summary>Whether the answer about the player's files is complete.</summary>
    public bool downloadedFiles = true;

    /// <summary>The text of a downloaded file, empty without one.</summary>
    public string GetDownloadedFile(string name) => _entityFileJson.GetValueOrDefault(name) ?? "";
}
