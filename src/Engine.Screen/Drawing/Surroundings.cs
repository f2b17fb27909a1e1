using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Reflections of the land around the camera, for all shiny objects without a cube map of their own. This cube map is updated
/// slowly, one side at a time.
/// </summary>
static class Surroundings
{
    /// <summary>The distance in metres that the camera may move before the cube map is drawn anew.</summary>
    static float Reach => Renderer.LiveReflections ? 6 : 45;

    static readonly CubeTexture nothing = new(3);
    static CubeTexture? cube;
    static int life;
    static Vector3 place;
    static Vector3 light;
    static int side;
    static bool whole;

    /// <summary>Frames that a new window shows before reflections are drawn, so that the game starts sooner.</summary>
    const int Patience = 4;
    static int pictures;

    /// <summary>The finished cube map; null until all its sides are drawn, and then materials reflect only the sky.</summary>
    public static CubeTexture? Cube => life == Gpu.Life && whole ? cube : null;

    /// <summary>
    /// The cube map for materials with reflections. Until it is drawn, a software renderer gets a black one: it would
    /// otherwise compile the materials' shaders once without a cube map, and again as soon as there is one.
    /// </summary>
    public static CubeTexture? CubeToBind => Cube ?? (Gpu.IsSoftware ? nothing : null);

    /// <summary>
    /// Creates the black cube map for a new window in advance. Creating it in the middle of drawing a frame would change the
    /// render target.
    /// </summary>
    public static void Begin()
    {
        if (Gpu.IsSoftware)
            _ = nothing.GlTexture;
    }

    /// <summary>Whether one side of the cube map is being drawn.</summary>
    public static bool AreBeingDrawn { get; private set; }

    public static void Follow()
    {
        if (Camera.Main is not { } camera || !Renderer.Reflections)
            return;
        // A camera that shows a single object, as in a menu, doesn't see the surroundings.
        if ((camera.LayerMask & 1u << Layers.Default) == 0)
            return;
        Vector3 now = Sky.Zenith + Sky.SunColour;
        if (life != Gpu.Life && pictures++ < Patience)
            return;
        bool fresh = cube is null || life != Gpu.Life;
        if (fresh)
            (cube, life, whole, pictures) = (new CubeTexture(), Gpu.Life, false, 0);
        if (side == 6)
        {
            if (Vector3.Distance(camera.Position, place) < Reach && now == light)
                return;
            side = 0;
        }
        if (fresh || side == 0)
            (place, light, side) = (camera.Position, now, 0);
        AreBeingDrawn = true;
        cube!.Capture(
            side++,
            place,
            camera.LayerMask
                & ~(1u << Layers.Vehicle | 1u << Layers.Wheel | 1u << Layers.LooseParts)
        );
        AreBeingDrawn = false;
        whole |= side == 6;
    }
}
