using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>
/// One line of text, or a part of it, as positioned letters that are ready to be painted. The blob is null if there are no
/// letters; the width is that of the text.
/// </summary>
sealed record Line(SKTextBlob? Blob, float Width);
