namespace Vostrane.Engine;

/// <summary>All copies of one plant or stone in a level.</summary>
public sealed record ScatterKind(string Path, ScatterPiece[] Pieces);
