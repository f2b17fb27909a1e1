using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Motion while the shutter of a photo is open. The camera turns to follow the photo's subject, so that the land is blurred and
/// not the subject.
/// </summary>
/// <param name="Pan">The camera's turn: its axis in the world, as long as the angle in radians.</param>
/// <param name="Vehicles">
/// Moving vehicles, of which the first three count. The first one is the photo's subject and always sharp.
/// </param>
/// <param name="Wheels">Turning wheels; the first eight count.</param>
public sealed record Exposure(
    Vector3 Pan,
    IReadOnlyList<Exposure.Vehicle> Vehicles,
    IReadOnlyList<Exposure.Wheel> Wheels
)
{
    /// <summary>A moving vehicle.</summary>
    /// <param name="ToBox">Maps world positions to the box round the vehicle, which reaches from -1 to 1.</param>
    /// <param name="Way">How far the vehicle moves, in metres.</param>
    public readonly record struct Vehicle(Matrix4x4 ToBox, Vector3 Way);

    /// <summary>A turning wheel.</summary>
    /// <param name="Middle">Its middle in the world.</param>
    /// <param name="Axle">Direction of its axle.</param>
    /// <param name="Radius">Its radius in metres.</param>
    /// <param name="Turn">How far it turns, in radians.</param>
    public readonly record struct Wheel(Vector3 Middle, Vector3 Axle, float Radius, float Turn);

    internal void Tell(ShaderProgram program, View view, Matrix4x4 toHeights, float chance)
    {
        Matrix4x4 toCamera = View.Turn(view.Eye, view.Right, view.Up, view.Ahead);
        Matrix4x4.Invert(toCamera, out Matrix4x4 toWorld);
        Span<Vector4> boxes = stackalloc Vector4[9];
        Span<Vector4> ways = stackalloc Vector4[3];
        Vector2 band = new(float.MaxValue, 0);
        // First fill all boxes with values for an unused one, which contains no point: each coordinate in it is always 2,
        // outside the range from -1 to 1.
        boxes.Fill(new Vector4(0, 0, 0, 2));
        for (int i = 0; i < Math.Min(Vehicles.Count, ways.Length); i++)
        {
            Matrix4x4 box = toWorld * Vehicles[i].ToBox;
            boxes[3 * i] = new Vector4(box.M11, box.M21, box.M31, box.M41);
            boxes[3 * i + 1] = new Vector4(box.M12, box.M22, box.M32, box.M42);
            boxes[3 * i + 2] = new Vector4(box.M13, box.M23, box.M33, box.M43);
            Matrix4x4.Invert(box, out Matrix4x4 fromBox);
            float reach = MathF.Abs(fromBox.M13) + MathF.Abs(fromBox.M23) + MathF.Abs(fromBox.M33);
            // The wheels stick out of the vehicle's box, so assume that the vehicle reaches half a metre farther towards the
            // camera and away from it.
            reach += 0.5f;
            band = new Vector2(
                MathF.Min(band.X, fromBox.M43 - reach),
                MathF.Max(band.Y, fromBox.M43 + reach)
            );
            ways[i] = new Vector4(Vector3.TransformNormal(Vehicles[i].Way, toCamera), 0);
        }
        Span<Vector4> wheels = stackalloc Vector4[8];
        Span<Vector4> axles = stackalloc Vector4[8];
        for (int i = 0; i < Math.Min(Wheels.Count, wheels.Length); i++)
        {
            Wheel wheel = Wheels[i];
            wheels[i] = new Vector4(Vector3.Transform(wheel.Middle, toCamera), wheel.Radius);
            axles[i] = new Vector4(Vector3.TransformNormal(wheel.Axle, toCamera), wheel.Turn);
        }
        program.Set("uRange", new Vector2(view.Near, view.Far));
        program.Set("uSlope", new Vector2(view.Slope * view.Aspect, view.Slope));
        program.Set("uPan", new Vector4(Vector3.TransformNormal(Pan, toCamera), chance));
        program.Set("uBand", band);
        program.Set("uBoxes", boxes);
        program.Set("uWays", ways);
        program.Set("uWheels", wheels);
        program.Set("uAxles", axles);
        program.Set("uToHeights", toWorld * toHeights);
        program.Set(
            "uWater",
            new Vector4(
                toWorld.M12,
                toWorld.M22,
                toWorld.M32,
                toWorld.M42 - WaterSurface.MirroringLevel
            )
        );
    }
}
