namespace Vostrane.Engine;

/// <summary>What a model file says of a material.</summary>
public sealed record ModelMaterial(
    string Name,
    Color Colour,
    float Metal,
    float Roughness,
    Color Glow,
    bool SeeThrough,
    bool DoubleSided
);
