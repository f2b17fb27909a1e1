/*
 * An interpolated string's parts are neither evaluated nor appended when the constructor sets its
 * out flag to false, and Finish then gives null.
 */
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>A log message for <see cref="Log.Detail"/> that is only put together if details are logged.</summary>
[InterpolatedStringHandler]
public ref struct DetailText
{
    readonly bool wanted;
    DefaultInterpolatedStringHandler text;

    public DetailText(int literalLength, int holes, out bool wanted)
    {
        this.wanted = wanted = Log.Details;
        text = wanted ? new DefaultInterpolatedStringHandler(literalLength, holes) : default;
    }

    public void AppendLiteral(string part) => text.AppendLiteral(part);

    public void AppendFormatted<T>(T value) => text.AppendFormatted(value);

    public void AppendFormatted<T>(T value, string? format) => text.AppendFormatted(value, format);

    /// <summary>
    /// ToStringAndClear also hands the text's pooled buffer back, so call this once, after the last
    /// append.
    /// </summary>
    internal string? Finish() => wanted ? text.ToStringAndClear() : null;
}
