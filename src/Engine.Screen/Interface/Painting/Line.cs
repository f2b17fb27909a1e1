using SkiaSharp;

namespace Vostrane.Engine;

/// <summary>A laid-out piece of text without line breaks, and its width.</summary>
sealed record Line(SKTextBlob? Blob, float Width);
