namespace Vostrane.Engine;

/// <summary>A kind of plant or stone in a level: the path of its model, and the places of all its copies.</summary>
public sealed record ScatterKind(string Path, ScatterPiece[] Pieces);
