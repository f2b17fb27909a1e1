using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>Draws things once more as water mirrors them: as a camera below its surface would see them.</summary>
public static unsafe partial class Renderer
{
    /// <summary>
    /// Makes the next draw calls show what the water mirrors, at the place in the frame where it shows that. Only colours are
    /// written, and nothing of what lies below the surface. End it with <see cref="LookFromAbove"/>.
    /// </summary>
    /// <param name="level">Height of the water's surface.</param>
    internal static void LookFromBelow(View view, float level)
    {
        // Depth that a metre above the water counts for; small enough that nothing lies beyond the far end.
        const float Depth = 0.25f;
        Matrix4x4 under =
            Matrix4x4.CreateReflection(new Plane(Vector3.UnitY, -level)) * view.ToSamples;
        // The frame's near end is the surface itself, so that the submerged part of a wheel is cut off.
        under.M13 = -under.M14;
        under.M23 = Depth - under.M24;
        under.M33 = -under.M34;
        under.M43 = -Depth * level - under.M44;
        values.View = under;
        values.Eye = new Vector4(view.Eye with { Y = 2 * level - view.Eye.Y }, values.Eye.W);
        SendValues();
        // Mirroring turns triangles inside out.
        Gpu.Gl.FrontFace(FrontFaceDirection.Ccw);
        Gpu.Gl.ColorMask(true, true, true, false);
    }

    internal static void LookFromAbove(View view)
    {
        values.View = view.ToSamples;
        values.Eye = new Vector4(view.Eye, values.Eye.W);
        SendValues();
        Gpu.Gl.FrontFace(FrontFaceDirection.CW);
        Gpu.Gl.ColorMask(true, true, true, true);
    }
}
