using System.Globalization;

namespace Vostrane.Game;

/// <summary>Measures of one body variant: the positions of its ends and edges, in metres in the vehicle's space.</summary>
public sealed class BodyMeasures
{
    static readonly Dictionary<int, Dictionary<int, BodyMeasures>> known = [];

    /// <summary>
    /// Number of the body variant whose part models this variant uses if it has none of its own; 0 is the first variant.
    /// </summary>
    public int Like { get; private init; }

    /// <summary>
    /// Distances in metres from the vehicle's middle to certain edges of the body, such as the ends of the cab and of the
    /// load bed, from tail to nose. A part made for another body is stretched between these edges.
    /// </summary>
    float[] Along { get; init; } = [];

    /// <summary>
    /// Heights in metres of the body's lower end, of the windows' lower edge and of the roof. A part made for another body is
    /// stretched between these heights.
    /// </summary>
    float[] Up { get; init; } = [];

    /// <summary>Half the width of the roof in metres.</summary>
    float Top { get; init; }

    /// <summary>Returns the measures of a body variant; null if the model has only one body.</summary>
    public static BodyMeasures? Of(int model, int variant)
    {
        if (!known.TryGetValue(model, out Dictionary<int, BodyMeasures>? bodies))
            known[model] = bodies = Read(model);
        return bodies.GetValueOrDefault(variant);
    }

    static Dictionary<int, BodyMeasures> Read(int model)
    {
        Dictionary<int, BodyMeasures> bodies = [];
        string path = $"Vehicles/{model}/bodies";
        if (Resources.FileOf(path, ".txt") is not { } file)
            return bodies;
        SectionText text = SectionText.Read(file, path + ".txt");
        foreach (TextSection section in text.Sections)
        {
            if (!int.TryParse(section.Name, CultureInfo.InvariantCulture, out int variant))
            {
                text.Report(section.Line, $"{section.Name} is no body's number");
                continue;
            }
            float[] along = section.Numbers("along", 6);
            float[] up = section.Numbers("up", 3);
            if (along.Length > 0 && up.Length > 0)
                bodies[variant] = new()
                {
                    Like = section.Integer("like"),
                    Along = section.Has("bed")
                        ? [along[0], section.Number("bed"), .. along[1..]]
                        : along,
                    Up = up,
                    Top = section.Number("top", 1),
                };
        }
        text.Problems.ForEach(static problem => Log.Warning(problem));
        return bodies;
    }

    /// <summary>Takes a point on this body, such as a corner of the roof, and returns the matching point on another body.</summary>
    public Vector3 At(BodyMeasures other, Vector3 point)
    {
        // Adjust the width only above the windows' lower edge, because the sides lean inwards from there. The adjustment
        // grows from 0 at that edge to 1 at the roof.
        float roof = Math.Clamp((point.Y - Up[^2]) / (Up[^1] - Up[^2]), 0, 1);
        return new(
            point.X * (1 + (other.Top / Top - 1) * roof),
            Between(Up, other.Up, point.Y),
            Between(Along, other.Along, point.Z)
        );
    }

    /// <summary>
    /// Converts a position on one body to the matching position on another one. The arrays hold the positions of the same
    /// edges on both bodies. A position beyond the outermost edge keeps its distance to that edge.
    /// </summary>
    static float Between(float[] from, float[] to, float x)
    {
        int last = from.Length - 1;
        if (x <= from[0] || x >= from[last])
            return x <= from[0] ? x + to[0] - from[0] : x + to[last] - from[last];
        int i = 1;
        while (x > from[i])
            i++;
        float t = (x - from[i - 1]) / (from[i] - from[i - 1]);
        return to[i - 1] + t * (to[i] - to[i - 1]);
    }
}
