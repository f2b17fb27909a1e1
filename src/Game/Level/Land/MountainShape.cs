namespace Vostrane.Game;

/// <summary>The mountains round a landscape, and those that stand alone within it.</summary>
/// <param name="Height">Average height in metres of the mountains along the level's edge.</param>
/// <param name="Width">Average distance in metres from the edge to their foot.</param>
/// <param name="Beds">
/// Thickness in metres of the beds of hard rock, whose edges form steps; 0 for mountains without steps.
/// </param>
/// <param name="IsPeaked">True for peaks and ridges, false for a plateau.</param>
/// <param name="Tables">Number of mountains with a flat top within the land.</param>
public readonly record struct MountainShape(
    float Height,
    float Width,
    float Beds,
    bool IsPeaked,
    int Tables
);
