using System.Numerics;

namespace Vostrane.Engine;

/// <summary>How a vehicle stands: where its tyres touch the ground, and the dark space around its axles.</summary>
sealed class Footing
{
    /// <summary>The most tyres that darken the ground; `MOST_TYRES` in the shader has the same value.</summary>
    const int Most = 8;

    readonly Vector4[] feet = new Vector4[Most];
    readonly Vector4[] axles = new Vector4[Most];
    int count;

    public bool HasTyres => count > 0;

    /// <summary>
    /// Maps world positions to the space between the wheels: -1 to 1 across and along the vehicle, and upwards the height
    /// above the axles in tyre radii.
    /// </summary>
    public Matrix4x4 ToAxles { get; private set; } = Nowhere;

    /// <summary>
    /// The wheels in the space of <see cref="ToAxles"/>: X and Y are the places of the front and rear ones along it, and Z is
    /// that of their inner sides across it.
    /// </summary>
    public Vector4 Housings { get; private set; }

    /// <summary>Metres from the vehicle's middle to the outer side of its tyres; without tyres, more than any thing is wide.</summary>
    public float HalfWidth { get; private set; } = float.MaxValue;

    /// <summary>
    /// Matrix for objects without tyres: it puts every point 10 tyre radii above the axles, where nothing is darkened.
    /// </summary>
    static readonly Matrix4x4 Nowhere = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 10, 0, 1);

    /// <summary>Finds the tyres on which the vehicle stands, and stores their positions.</summary>
    /// <param name="length">The vehicle's length in metres.</param>
    public void Take(GameObject vehicle, List<MeshRenderer> parts, float length)
    {
        count = 0;
        Vector3 middle = default;
        float radius = 0;
        foreach (MeshRenderer part in parts)
        {
            if (!part.IsStoodOn || count == Most)
                continue;
            Matrix4x4 place = part.Object.ToWorld;
            Vector3 up = new(place.M21, place.M22, place.M23);
            Vector3 axle = new(place.M31, place.M32, place.M33);
            Vector3 size = part.LocalBounds.Size / 2;
            Vector3 centre = Vector3.Transform(part.LocalBounds.Centre, place);
            float high = size.Y * up.Length();
            float wide = size.Z * axle.Length();
            axle = Maths.Normal(axle with { Y = 0 });
            feet[count] = new Vector4(centre - new Vector3(0, high, 0), high);
            axles[count++] = new Vector4(axle.X, axle.Z, wide, 0);
            middle += centre;
            radius = MathF.Max(radius, high);
        }
        if (count == 0)
        {
            (ToAxles, HalfWidth) = (Nowhere, float.MaxValue);
            return;
        }
        middle /= count;
        Vector3 right = Maths.Normal(vehicle.Right);
        float side = 0;
        for (int i = 0; i < count; i++)
        {
            Vector3 way = new Vector3(feet[i].X, feet[i].Y + feet[i].W, feet[i].Z) - middle;
            side = MathF.Max(side, MathF.Abs(Vector3.Dot(way, right)) + axles[i].Z);
        }
        HalfWidth = side;
        Vector3 x = right / MathF.Max(side, 0.1f);
        Vector3 y = Maths.Normal(vehicle.Up) / MathF.Max(radius, 0.1f);
        Vector3 z = Maths.Normal(vehicle.Forward) * 2 / MathF.Max(length, 0.1f);
        ToAxles = new Matrix4x4(
            x.X,
            y.X,
            z.X,
            0,
            x.Y,
            y.Y,
            z.Y,
            0,
            x.Z,
            y.Z,
            z.Z,
            0,
            -Vector3.Dot(middle, x),
            -Vector3.Dot(middle, y),
            -Vector3.Dot(middle, z),
            1
        );
        Vector4 wheels = new(0, 0, 1, 0);
        for (int i = 0; i < count; i++)
        {
            Vector3 hub = new(feet[i].X, feet[i].Y + feet[i].W, feet[i].Z);
            Vector3 place = Vector3.Transform(hub, ToAxles);
            wheels.X = MathF.Max(wheels.X, place.Z);
            wheels.Y = MathF.Min(wheels.Y, place.Z);
            wheels.Z = MathF.Min(wheels.Z, MathF.Abs(place.X) - axles[i].Z / MathF.Max(side, 0.1f));
        }
        Housings = wheels;
    }

    /// <summary>Passes the tyres to the shader that darkens the ground.</summary>
    public void Apply(ShaderProgram program)
    {
        program.Set("uTyres", count);
        program.Set("uFeet", feet);
        program.Set("uAxles", axles);
    }
}
