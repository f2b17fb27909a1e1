using System.Collections;

namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>The materials that the workshop can paint singly.</summary>
    public enum VehicleMaterialType
    {
        Main,
        Chrome,
        Rim,
        Beadlock,
        Glass,
        GlassBroken,
        GlassSecondary,
        GlassDark,
        Bed,
        RoughMetal,
        Undercarriage,
        Exhaust,
        Cage,
        Bumper1,
        Bumper2,
        SideAccent,
        Lights,
    }

    // A colour's alpha is its gloss, which chooses between these.
    public string MatteShader = "Matte";
    public string ReflectiveShader = "Paint";
    public string ChromeShader = "Chrome";

    /// <summary>The build whose colours came while others were being put on.</summary>
    VehiclePreset? nextPaint;
    public bool paintedAtLeastOnce;

    partial void StartLooks()
    {
        BuildMaterialRegistry(false);
        if (vehiclePreset is { } build)
            PaintFromPresetColors(build);
    }

    /// <summary>Gives a new part the build's colours and the vehicle's own materials.</summary>
    public void RepaintChildren(GameObject part)
    {
        if (!materialRegistryBuilt)
            return;
        List<MeshRenderer> renderers = part.GetAllInChildren<MeshRenderer>(true);
        if (permaBlack)
        {
            OverrideMaterial(renderers);
            return;
        }
        ApplySharedMaterials(renderers);
        if (vehiclePreset is { } build)
            RepaintMats(build);
    }

    /// <summary>After parts were fitted: whose materials they wear, and which tyres are spare ones.</summary>
    public void RefreshChildrenRenderers()
    {
        if (!materialRegistryBuilt || permaBlack)
            return;
        BuildMaterialRegistry(false);
        GetSpareTireDeformers();
    }

    /// <summary>Paints the vehicle in its own build's colours, after any change to them.</summary>
    public void RefreshPaint()
    {
        if (!aiCar && vehiclePreset is { } build)
            PaintFromPresetColors(build);
    }

    /// <summary>All of it in one colour and what goes with it, as rivals come.</summary>
    public void Paint(Color col)
    {
        if (vehiclePreset is not { } build)
            return;
        SerializableColor chrome = new(0.23f, 0.23f, 0.23f, 1);
        SerializableColor grey = new(0.15f, 0.15f, 0.15f, 0.15f);
        build.mainColor = new SerializableColor(col);
        build.secColor = DefaultAttachmentData.defaultSecColors[build.modelId];
        build.terColor = build.exhaustColor = build.cageColor = build.bumperColor2 = chrome;
        build.lightsColor = new(1, 1, 1, 1);
        build.beadlockColor = build.bedColor = new(0.5f, 0.5f, 0.5f, 1);
        build.glassColor = new(0, 0, 0, 0.5f);
        build.undercarriageColor = build.bumperColor1 = build.sideAccentColor = grey;
        PaintFromPresetColors(build);
    }

    /// <summary>Paints it like a build. A wish during a running job is the next one.</summary>
    public void PaintFromPresetColors(VehiclePreset preset)
    {
        if (!IsActiveAndEnabled)
        {
            Log.Info($"Not painting {Name}, not enabled");
            return;
        }
        nextPaint = preset;
        if (!painting)
            StartRoutine(PaintCor());
    }

    IEnumerator PaintCor()
    {
        painting = true;
        try
        {
            while (nextPaint is { } build)
            {
                nextPaint = null;
                if (hlc != null)
                    hlc!.SetColor(Sound(build.lightsColor));
                yield return null;
                while (attachmentManager is { spawning: true } or { fullyInitialized: false })
                    yield return null;
                while (WheelsAreBusy)
                    yield return null;
                ApplySharedMaterials(Object.GetAllInChildren<MeshRenderer>(true));
                RepaintMats(build);
                if (aiCar)
                    SetDirty(Chance.Effects.Range(0, 100));
                else
                    SetPlate();
                paintedAtLeastOnce = true;
            }
        }
        finally
        {
            painting = false;
        }
    }

    /// <summary>Puts a build's colours on all materials at once.</summary>
    public void RepaintMats(VehiclePreset build)
    {
        PaintSlot(build.mainColor, mainMat);
        PaintSlot(build.secColor, chromeMat);
        PaintSlot(build.terColor, rimMat);
        PaintSlot(build.beadlockColor, beadlockMat);
        foreach (
            Material? pane in (Material?[])[glassMat, glassBrokenMat, glass2Smat, glassDarkMat]
        )
            PaintGlass(build.glassColor, pane);
        PaintSlot(build.bedColor, bedPGreyMat);
        PaintSlot(build.undercarriageColor, undercarriageMat);
        PaintSlot(build.exhaustColor, exhaustMat);
        PaintSlot(build.cageColor, cageMat);
        PaintSlot(build.bumperColor1, bumper1Mat);
        PaintSlot(build.bumperColor2, bumper2Mat);
        PaintSlot(build.sideAccentColor, sideAccentMat);
        if (aiCar || vehiclePreset is not { } own)
            return;
        currentDirtColorGoal = own.dirtColor.ToColor();
        SetDirty(100 * own.dirtiness);
    }

    /// <summary>Shows one colour while it is being chosen.</summary>
    public void RepaintSingleMaterial(VehicleMaterialType matType, SerializableColor color)
    {
        switch (matType)
        {
            case VehicleMaterialType.Glass:
                PaintGlass(color, glassMat);
                break;
            case VehicleMaterialType.GlassBroken:
                PaintGlass(color, glassBrokenMat);
                break;
            case VehicleMaterialType.GlassSecondary:
                PaintGlass(color, glass2Smat);
                break;
            case VehicleMaterialType.GlassDark:
                PaintGlass(color, glassDarkMat);
                break;
            case VehicleMaterialType.Lights:
                if (hlc != null)
                    hlc!.SetColor(Sound(color));
                break;
            case >= VehicleMaterialType.Main and <= VehicleMaterialType.SideAccent:
                PaintSlot(color, SlotOf(matType));
                break;
            default:
                Log.Warning($"Unhandled material type: {matType}");
                break;
        }
    }

    Material? SlotOf(VehicleMaterialType type) =>
        type switch
        {
            VehicleMaterialType.Main => mainMat,
            VehicleMaterialType.Chrome => chromeMat,
            VehicleMaterialType.Rim => rimMat,
            VehicleMaterialType.Beadlock => beadlockMat,
            VehicleMaterialType.Bed => bedPGreyMat,
            VehicleMaterialType.RoughMetal => roughMetalMat,
            VehicleMaterialType.Undercarriage => undercarriageMat,
            VehicleMaterialType.Exhaust => exhaustMat,
            VehicleMaterialType.Cage => cageMat,
            VehicleMaterialType.Bumper1 => bumper1Mat,
            VehicleMaterialType.Bumper2 => bumper2Mat,
            _ => sideAccentMat,
        };

    /// <summary>Gloss is matt below 0.1, lacquer below 0.85 and chrome from there on.</summary>
    void PaintSlot(SerializableColor color, Material? mat)
    {
        if (mat is null)
            return;
        Color c = Sound(color);
        float s = 0.7f + 0.3f * c.A;
        mat.SetColor("_MainColor", c);
        mat.SetColor("_Color", c);
        mat.SetColor("_SpecColor", new Color(s, s, s));
        mat.SetFloat("_RimPower", Maths.Lerp(0.6f, 0.25f, c.A));
        mat.SetFloat("_Reflectivity", 0.65f * c.A);
        mat.SetFloat("_Shininess", 0.4f * c.A);
        ShowGloss(mat, c.A);
    }

    void ShowGloss(Material mat, float gloss)
    {
        string shader =
            gloss < 0.1f ? MatteShader
            : gloss < 0.85f ? ReflectiveShader
            : ChromeShader;
        if (mat.Shader != shader)
            mat.Shader = shader;
        if (shader == ReflectiveShader)
        {
            mat.SetFloat("_RimPower", Maths.Lerp(1, 0.45f, gloss));
            mat.SetFloat(
                "_MipLevel",
                gloss < 0.4f
                    ? MapAndLerp(gloss, 0.1f, 0.4f, 1.75f, 0.35f)
                    : MapAndLerp(gloss, 0.4f, 0.85f, 0.35f, 0)
            );
        }
        else if (shader == ChromeShader)
        {
            mat.SetFloat("_Reflectivity", MapAndLerp(gloss, 0.85f, 1, 0.25f, 0.91f));
            mat.SetFloat("_RimPower", 1 - 0.91f * gloss);
            mat.SetFloat("_Shininess", gloss);
            mat.SetFloat("_MipLevel", MapAndLerp(gloss, 0.85f, 1, 2.25f, 0));
        }
    }

    /// <summary>Where a value lies between two others, taken to two more; never beyond them.</summary>
    public static float MapAndLerp(
        float input,
        float inputMin,
        float inputMax,
        float outputMin,
        float outputMax
    ) =>
        Maths.Lerp(outputMin, outputMax, Maths.Clamp01((input - inputMin) / (inputMax - inputMin)));

    /// <summary>The colour's alpha sets how dark the panes are.</summary>
    void PaintGlass(SerializableColor color, Material? mat)
    {
        if (mat is null)
            return;
        Color c = Sound(color);
        float opacity = Maths.Lerp(0.1f, 0.99f, c.A);
        if (ReferenceEquals(mat, glassDarkMat))
            opacity = Maths.Lerp(0.4f, 0.99f, opacity);
        if (ReferenceEquals(mat, glassBrokenMat))
            (c, opacity) = (Color.Lerp(c, Color.White, 0.5f), 1);
        mat.SetFloat("_RimPower", Maths.Lerp(0.54f, 0.08f, c.A));
        mat.SetColor("_MainColor", c.WithAlpha(opacity));
        mat.SetColor("_Color", c.WithAlpha(opacity));
        mat.SetFloat("_Reflectivity", Maths.Lerp(1, 0.6f, opacity));
    }

    static Color Sound(SerializableColor color) =>
        new(Part(color.r), Part(color.g), Part(color.b), Part(color.a));

    static float Part(float channel) => float.IsFinite(channel) ? Maths.Clamp01(channel) : 0.5f;
}
