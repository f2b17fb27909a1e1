namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>The colour that new dirt brings; the old dirt blends towards it.</summary>
    public Color currentDirtColorGoal = new(0.5f, 0.5f, 0.5f);
    public float dirtDelta;
    public float oldDirt;

    /// <summary>Percent of dirt on the vehicle; kept in its build.</summary>
    public void SetDirty(float dirt)
    {
        if (vehiclePreset is not { } build)
            return;
        if (!float.IsFinite(dirt) || !float.IsFinite(build.dirtColor.a))
        {
            Log.Error("tried to set infinite dirtiness");
            build.dirtiness = 0;
            return;
        }
        oldDirt = build.dirtiness;
        build.dirtiness = Math.Clamp(dirt * 0.01f, 0, 0.95f);
        dirtDelta = build.dirtiness - oldDirt;
        float t = Math.Clamp(dirtDelta / Math.Clamp(build.dirtiness, 0.1f, 1), 0.01f, 0.4f);
        build.dirtColor = new SerializableColor(
            Color.Lerp(build.dirtColor.ToColor(), currentDirtColorGoal, t)
        );
        ShowDirt(build.dirtiness, build.dirtColor.ToColor());
    }

    public void ApplyWax(float km) => vehiclePreset!.WaxKmsLeft += km;

    public void ApplyHydroCoat(float km) => vehiclePreset!.HydroCoatKmsLeft += km;

    /// <summary>Dirt on all materials, without a change to the build.</summary>
    public void ShowDirt(float dirt, Color colour)
    {
        // In steps that the eye can't tell apart: each new value costs the renderer some work.
        float shown = MathF.Round(dirt * 100) / 100;
        colour = Earth(colour);
        foreach (List<Material> group in MaterialGroups())
        foreach (Material material in group)
            Put(material);
        foreach (Material? slot in PaintSlots())
            Put(slot);

        void Put(Material? material)
        {
            material?.SetFloat("_Dirtiness", shown);
            material?.SetColor("_DirtColor", colour);
        }
    }

    /// <summary>Plain earth; a build's dirt colour tints it, and grey leaves it as it is.</summary>
    public static Color Earth(Color tint) => new(0.92f * tint.R, 0.75f * tint.G, 0.56f * tint.B);

    List<Material>[] MaterialGroups() =>
        [
            existingGenericMats,
            existingHeadlightMats,
            existingRedLightMats,
            existingBlueLightMats,
            existingAmberLightMats,
            existingAmber2LightMats,
            existingBrakeMats,
            existingRevMats,
        ];

    Material?[] PaintSlots() =>
        [
            mainMat,
            chromeMat,
            rimMat,
            beadlockMat,
            bedPGreyMat,
            glassMat,
            glass2Smat,
            undercarriageMat,
            exhaustMat,
            cageMat,
            bumper1Mat,
            bumper2Mat,
            sideAccentMat,
        ];
}
