using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Ground from a square grid of heights that may change at any time. It reaches from its object's position to x and z.</summary>
public sealed class TerrainCollider : Collider
{
    /// <summary>Row by row from z = 0, x runs fastest. The array stays the caller's: write into it, then call <see cref="NotifyEdited"/>.</summary>
    public float[] Heights { get; private set; } = [];

    /// <summary>Heights along one side.</summary>
    public int Side { get; private set; }

    /// <summary>Metres along x and z; heights are multiplied by y.</summary>
    public Vector3 Size { get; private set; }

    public void SetHeights(float[] heights, int side, Vector3 size) =>
        throw new NotImplementedException();

    /// <summary>Tells that the heights from column x0 and row z0 to x1 and z1 (both with them) have changed: wakes what lies there.</summary>
    public void NotifyEdited(int x0, int z0, int x1, int z1) => throw new NotImplementedException();

    /// <summary>The ground's height in the world below a point, on the very triangle that wheels and bodies touch.</summary>
    public float HeightAt(float x, float z) => throw new NotImplementedException();

    public Vector3 NormalAt(float x, float z) => throw new NotImplementedException();
}
