namespace Vostrane.Game;

/// <summary>A level on the player's shelf, as its files tell.</summary>
/// <param name="Picture">The path of its thumbnail, empty if there is none.</param>
public sealed record CustomLevelEntryInfo(
    string Name,
    string Path,
    int SizeKb,
    DateTime DateModified,
    string Picture
);
