using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A piece of text without line breaks, ready to be drawn, and how wide it runs.</summary>
sealed record Line(SKTextBlob? Blob, float Width);
