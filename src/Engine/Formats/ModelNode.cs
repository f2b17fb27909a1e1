using System.Numerics;

namespace Vostrane.Engine;

/// <summary>An object in a model file: its name, local pose, children and, for some, a mesh.</summary>
public sealed class ModelNode(string name)
{
    public string Name { get; } = name;
    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;
    public Vector3 Scale { get; init; } = Vector3.One;
    public Mesh? Mesh { get; init; }

    /// <summary>Materials, one for each part of the mesh.</summary>
    public ModelMaterial[] Materials { get; init; } = [];

    public List<ModelNode> Children { get; } = [];
}
