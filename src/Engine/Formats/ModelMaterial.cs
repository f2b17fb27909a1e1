namespace Vostrane.Engine;

/// <summary>A material as a model file describes it.</summary>
public sealed record ModelMaterial(
    string Name,
    Color Colour,
    float Metal,
    float Roughness,
    Color Glow,
    bool SeeThrough,
    bool DoubleSided
);
