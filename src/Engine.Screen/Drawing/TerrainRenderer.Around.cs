using System.Numerics;
using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>The ground textures of a software renderer, which hold only the cells around the camera.</summary>
public sealed partial class TerrainRenderer
{
    /// <summary>
    /// Edge length, in cells, of the area around the camera for which the graphics driver gets the ground's slopes. <see
    /// cref="WeightsAround"/> is the same for the weights of the ground layers. Both areas reach beyond the distance up to
    /// which single layers can be told apart.
    /// </summary>
    const int ShapesAround = 512;
    const int WeightsAround = 256;

    [NotCopied]
    NearGround? nearShapes;

    [NotCopied]
    NearGround? nearWeights;

    static readonly Vector3 nowhere = new(float.MaxValue);

    /// <summary>The camera's position when the detailed ground textures around it were last updated.</summary>
    [NotCopied]
    Vector3 eyeAmid = nowhere;

    void BeginAround()
    {
        nearShapes = new NearGround(
            HeightSide,
            ShapesAround,
            1,
            (_, x, z, count, into) => Shapes(x, z, count, into)
        );
        nearWeights = new NearGround(
            WeightSide,
            WeightsAround,
            WeightPictures,
            (picture, x, z, count, into) =>
                Interleave(picture * 4, z * WeightSide + x, count, into),
            isArray: true
        );
    }

    void ForgetAround()
    {
        nearShapes?.Dispose();
        nearWeights?.Dispose();
        nearShapes = nearWeights = null;
        eyeAmid = nowhere;
    }

    void LookAround(Vector3 eye)
    {
        if (nearShapes is null || nearWeights is null)
            return;
        eyeAmid = eye;
        nearShapes.Follow(CellBelow(eye.X, HeightSide), CellBelow(eye.Z, HeightSide));
        nearWeights.Follow(CellBelow(eye.X, WeightSide), CellBelow(eye.Z, WeightSide));
    }

    /// <summary>The row or column of cells below the camera. Beyond the border, the land continues as its own mirror image.</summary>
    int CellBelow(float place, int cells)
    {
        float way = MathF.Abs(Math.Clamp(place / Size, -1, 2));
        return Math.Min((int)((1 - MathF.Abs(1 - way)) * cells), cells - 1);
    }

    /// <summary>Whether an area of ground lies within the detailed textures around the camera.</summary>
    internal bool IsAround(in Bounds square)
    {
        if (nearShapes is null || nearWeights is null)
            return true;
        Vector3 far = Vector3.Max(
            Vector3.Abs(square.Min - eyeAmid),
            Vector3.Abs(square.Max - eyeAmid)
        );
        float reach = MathF.Min(nearShapes.Reach * Cell, nearWeights.Reach * Size / WeightSide);
        return MathF.Max(far.X, far.Z) < reach;
    }

    /// <summary>
    /// Binds the ground's textures for a shader: the detailed ones around the camera (<c>near</c>), or those of the whole
    /// land.
    /// </summary>
    internal void ReadCells(ShaderProgram program, bool near)
    {
        program.Set("uTiles", tiles);
        NearGround? shapes = near ? nearShapes : null;
        Gpu.Bind(ShaderProgram.Unit("uGround"), shapes?.Read ?? shapePicture!.Read);
        program.Set(
            "uAround",
            new Vector3(
                shapes?.Side ?? HeightSide,
                nearWeights is null ? 1 : (float)WeightSide / WeightsAround,
                0.5f / WeightSide
            )
        );
        if (near)
            Gpu.Bind(
                ShaderProgram.Unit("uWeights"),
                nearWeights?.Read ?? weightPictures!.Read,
                TextureTarget.Texture2DArray
            );
    }
}
