using System.Numerics;

namespace Vostrane.Engine;

/// <summary>The vertices and triangles of a <see cref="Mesh"/>, which says what they mean.</summary>
sealed class MeshArrays
{
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector2[] Coordinates { get; set; } = [];
    public uint[] Colours { get; set; } = [];
    public int[][] Parts { get; set; } = [];
}
