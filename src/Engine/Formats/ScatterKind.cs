namespace Vostrane.Engine;

/// <summary>All pieces of one model that grow or lie about in a level.</summary>
public sealed record ScatterKind(string Path, ScatterPiece[] Pieces);
