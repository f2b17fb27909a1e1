using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Draws a mesh at its object's pose, with a material for each part.</summary>
public sealed class MeshRenderer : Component
{
    readonly List<Dictionary<string, Vector4>?> slotValues = [];
    readonly List<Dictionary<string, Texture?>?> slotTextures = [];
    readonly List<bool> owned = [];
    readonly Dictionary<string, float> shapeWeights = [];

    public Mesh? Mesh { get; set; }

    /// <summary>Takes over at middle distance; null keeps the mesh before it, <see cref="Nothing"/> ends the drawing there.</summary>
    public Mesh? MiddleMesh { get; set; }

    public Mesh? FarMesh { get; set; }

    /// <summary>Stands for "not drawn from here on" as a middle or far mesh.</summary>
    public static Mesh Nothing { get; } = new() { Name = "Nothing" };

    /// <summary>The material slot of each part, where the simpler meshes don't have the parts of <see cref="Mesh"/>.</summary>
    public int[]? MiddleSlots { get; set; }

    public int[]? FarSlots { get; set; }

    /// <summary>A slot for each part of the mesh. The materials are shared: changes show on all who use them.</summary>
    public List<Material?> Materials { get; set; } = [];

    public bool CastShadows { get; set; } = true;

    /// <summary>Drawn at all; unlike Enabled it raises no moments.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>Own copy of the first slot's material.</summary>
    public Material Material => OwnMaterial(0);

    /// <summary>The slot's material, copied at the first call so that changes stay with this renderer.</summary>
    public Material OwnMaterial(int slot)
    {
        while (Materials.Count <= slot)
            Materials.Add(null);
        while (owned.Count <= slot)
            owned.Add(false);
        if (!owned[slot] || Materials[slot] is null)
            Materials[slot] = Materials[slot]?.Copy() ?? new Material();
        owned[slot] = true;
        return Materials[slot]!;
    }

    /// <summary>Overrides a material's value for one slot of this renderer only.</summary>
    public void SetValue(int slot, string property, Vector4 value)
    {
        while (slotValues.Count <= slot)
            slotValues.Add(null);
        (slotValues[slot] ??= [])[property] = value;
    }

    public void SetValue(int slot, string property, float value) =>
        SetValue(slot, property, new Vector4(value, 0, 0, 0));

    public void SetValue(int slot, string property, Color value) =>
        SetValue(slot, property, new Vector4(value.R, value.G, value.B, value.A));

    public void SetTexture(int slot, string property, Texture? value)
    {
        while (slotTextures.Count <= slot)
            slotTextures.Add(null);
        (slotTextures[slot] ??= [])[property] = value;
    }

    /// <summary>Ends all overrides of a slot.</summary>
    public void ClearValues(int slot)
    {
        if (slot < slotValues.Count)
            slotValues[slot] = null;
        if (slot < slotTextures.Count)
            slotTextures[slot] = null;
    }

    /// <summary>How far a named shape of the mesh is blended in, 0 to 1.</summary>
    public float GetShape(string name) => shapeWeights.GetValueOrDefault(name);

    public void SetShape(string name, float weight) => shapeWeights[name] = weight;

    public Bounds LocalBounds => Mesh?.Bounds ?? default;

    /// <summary>The box in the world that holds the mesh.</summary>
    public Bounds Bounds => LocalBounds.Transformed(Object.ToWorld);
}
