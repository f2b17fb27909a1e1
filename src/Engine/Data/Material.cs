using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// The look of a surface: a shader's name and named values. All objects that refer to a material share it; Copy makes a
/// separate one.
/// </summary>
public sealed class Material : Asset
{
    readonly Dictionary<string, Vector4> values = [];
    readonly Dictionary<string, Texture?> textures = [];
    string shader = "Standard";

    public Material(string name = "", string shader = "Standard")
    {
        Name = name;
        this.shader = shader;
    }

    /// <summary>
    /// Name of the shader: "Standard", or another kind that the renderer knows, such as "Paint", "Glass" or "Foliage".
    /// </summary>
    public string Shader
    {
        get => shader;
        set
        {
            shader = value;
            Version++;
        }
    }

    /// <summary>
    /// A number that rises with each change of the material. Code that has copied the material's values, such as the
    /// renderer, compares it to see whether they are out of date.
    /// </summary>
    public int Version { get; private set; }

    public IReadOnlyDictionary<string, Vector4> Values => values;
    public IReadOnlyDictionary<string, Texture?> Textures => textures;

    /// <summary>The main colour. Its alpha is the gloss of paint materials and the opacity of glass materials.</summary>
    public Color Colour
    {
        get => GetColor("_Color", Color.White);
        set => SetColor("_Color", value);
    }

    public float GetFloat(string property, float missing = 0) =>
        values.TryGetValue(property, out Vector4 v) ? v.X : missing;

    public Color GetColor(string property, Color missing = default) =>
        values.TryGetValue(property, out Vector4 v) ? new Color(v.X, v.Y, v.Z, v.W) : missing;

    public Texture? GetTexture(string property) => textures.GetValueOrDefault(property);

    public void SetFloat(string property, float value) =>
        SetVector(property, new Vector4(value, 0, 0, 0));

    public void SetColor(string property, Color value) =>
        SetVector(property, new Vector4(value.R, value.G, value.B, value.A));

    public void SetVector(string property, Vector4 value)
    {
        if (values.TryGetValue(property, out Vector4 old) && old == value)
            return;
        values[property] = value;
        Version++;
    }

    public void SetTexture(string property, Texture? value)
    {
        if (textures.TryGetValue(property, out Texture? old) && ReferenceEquals(old, value))
            return;
        textures[property] = value;
        Version++;
    }

    public Material Copy()
    {
        Material copy = new(Name, shader) { Path = Path };
        foreach ((string key, Vector4 value) in values)
            copy.values[key] = value;
        foreach ((string key, Texture? value) in textures)
            copy.textures[key] = value;
        return copy;
    }
}
