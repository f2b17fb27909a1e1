namespace Vostrane.Game;

/// <summary>A level stored in the player's data folder, described by its files.</summary>
/// <param name="Picture">The path of its thumbnail, empty if there is none.</param>
public sealed record CustomLevelEntryInfo(
    string Name,
    string Path,
    int SizeKb,
    DateTime DateModified,
    string Picture
);
