namespace Vostrane.Game;

/// <summary>Original materials, which every vehicle copies. Each has the same index as its name in VehicleMaterials.</summary>
public static class SharedMaterials
{
    public static Material[] sharedMats => field ??= Named(VehicleMaterials.staticMatTypeNames);
    public static Material[] sharedHeadlightMats =>
        field ??= Named(VehicleMaterials.headlightMatNames);
    public static Material[] sharedRedLightMats =>
        field ??= Named(VehicleMaterials.redLightMatNames);
    public static Material[] sharedBlueLightMats =>
        field ??= Named(VehicleMaterials.blueLightMatNames);
    public static Material[] sharedAmberLightMats =>
        field ??= Named(VehicleMaterials.amberLightMatNames);
    public static Material[] sharedAmber2LightMats =>
        field ??= Named(VehicleMaterials.amber2LightMatNames);
    public static Material[] sharedBrakeMats => field ??= Named(VehicleMaterials.brakeMatNames);
    public static Material[] sharedReverseMats => field ??= Named(VehicleMaterials.reverseMatNames);

    public static readonly Material GlassMaterialBroken = new("glass", "Cracked");

    /// <summary>Physics material of vehicles' undersides, which slide.</summary>
    public static readonly PhysicsMaterial Skidplate = new()
    {
        Name = "SkidPlate",
        DynamicFriction = 0.2f,
        FrictionCombine = Combine.Minimum,
    };

    /// <summary>Plain black material for vehicles that are shown as silhouettes.</summary>
    public static readonly Material overridePitchBlack = new("PitchBlack", "Matte")
    {
        Colour = Color.Black,
    };

    static Material[] Named(string[] names) => [.. names.Select(MaterialLibrary.Get)];
}
