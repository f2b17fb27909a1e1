/*
 * Lays out the 656 bytes of per-frame shader values in units of 16 bytes, so sequential layout
 * needs no padding between fields.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vostrane.Engine;

/// <summary>Values that are the same for all shaders of a frame. The order of fields must match frame.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameValues
{
    /// <summary>
    /// Sizes all three lamp arrays: 5 would move LampAim and LampColour by 16 and 32 bytes, so
    /// frame.glsl must change too.
    /// </summary>
    public const int MostLamps = 4;

    /// <summary>
    /// The runtime repeats the single field four times; elements are reached by index.
    /// </summary>
    [InlineArray(4)]
    public struct Four
    {
        Vector4 first;
    }

    [InlineArray(MostLamps)]
    public struct PerLamp
    {
        Vector4 first;
    }

    public Matrix4x4 View;
    public Matrix4x4 ToShadow;
    public Four Cascade;
    public Vector4 Eye;
    public Vector4 ToSun;
    public Vector4 Sun;
    public Vector4 Zenith;
    public Vector4 Horizon;
    public Vector4 Bounce;
    public Vector4 Above;
    public Vector4 Night;
    public Vector4 Fog;
    public Vector4 FogShape;
    public Vector4 Wind;
    public Vector4 Land;
    public Vector4 Heights;
    public Vector4 Wall;
    public Vector4 Subject;
    public Vector4 River;
    public Vector4 Lamps;
    /// <summary>
    /// Starts at byte 464, after 192 bytes of matrices and cascades and 17 vectors.
    /// </summary>
    public PerLamp LampPlace;
    public PerLamp LampAim;
    public PerLamp LampColour;
}
