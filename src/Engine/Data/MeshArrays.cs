using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The vertex and triangle arrays of a <see cref="Mesh"/>; they are described there.</summary>
sealed class MeshArrays
{
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector2[] Coordinates { get; set; } = [];
    public uint[] Colours { get; set; } = [];
    public int[][] Parts { get; set; } = [];
}
