namespace Vostrane.Game;

/// <summary>A colour as it is stored: channels 0 to 1. On painted parts alpha is gloss, on glass opacity.</summary>
[Serializable]
public struct SerializableColor(float r, float g, float b, float a)
{
    public float r = r;
    public float g = g;
    public float b = b;
    public float a = a;

    public SerializableColor(Color color)
        : this(color.R, color.G, color.B, color.A) { }

    public readonly Color ToColor() => new(r, g, b, a);

    /// <summary>The colour with all channels between 0 and 1. A brighter one would outshine the whole picture.</summary>
    internal readonly SerializableColor Tamed =>
        new(Maths.Clamp01(r), Maths.Clamp01(g), Maths.Clamp01(b), Maths.Clamp01(a));

    internal readonly bool IsFinite => float.IsFinite(r + g + b + a);

    /// <summary>Whether two colours are alike enough to look the same.</summary>
    public readonly bool Equals(SerializableColor other) =>
        MathF.Abs(r - other.r) <= 0.05f
        && MathF.Abs(g - other.g) <= 0.05f
        && MathF.Abs(b - other.b) <= 0.05f
        && MathF.Abs(a - other.a) <= 0.05f;

    public override readonly bool Equals(object? other) =>
        other is SerializableColor color && Equals(color);

    /// <summary>Always 0: similar colours count as equal, and equal values must have the same hash.</summary>
    public override readonly int GetHashCode() => 0;

    public static bool operator ==(SerializableColor left, SerializableColor right) =>
        left.Equals(right);

    public static bool operator !=(SerializableColor left, SerializableColor right) =>
        !left.Equals(right);

    public override readonly string ToString() =>
        $"[SerializableColor: r={r}, g={g}, b={b}, a={a}]";
}
