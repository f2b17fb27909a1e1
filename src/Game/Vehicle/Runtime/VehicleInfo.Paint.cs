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
        ApplySharedMaterials(Object.GetAllInChildren<MeshRenderer>(true));
        if (vehiclePreset is { } build)
            PaintFromPresetColors(build);
    }

    partial void PaintTree(GameObject part)
    {
        if (!inited)
            return;
        ApplySharedMaterials(part.GetAllInChildren<MeshRenderer>(true));
        if (vehiclePreset is { } build)
            RepaintMats(build);
    }

    /// <summary>Paints the vehicle in its own build's colours, after any change to them.</summary>
    public void RefreshPaint()
    {
        if (!aiCar && vehiclePreset is { } build)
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
                yield return null;
                while (attachmentManager is { spawning: true } or { fullyInitialized: false })
                    yield return null;
                while (WheelsAreBusy)
                    yield return null;
                ApplySharedMaterials(Object.GetAllInChildren<MeshRenderer>(true));
                RepaintMats(build);
                if (hlc != null)
                    hlc!.SetColor(build.lightsColor.ToColor());
                currentDirtColorGoal = build.dirtColor.ToColor();
                SetDirty(aiCar ? Chance.Effects.Range(0, 100) : 100 * build.dirtiness);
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
        PaintSlot(build.bedColor, bedPGreyMat);
        PaintSlot(build.undercarriageColor, undercarriageMat);
        PaintSlot(build.exhaustColor, exhaustMat);
        PaintSlot(build.cageColor, cageMat);
        PaintSlot(build.bumperColor1, bumper1Mat);
        PaintSlot(build.bumperColor2, bumper2Mat);
        PaintSlot(build.sideAccentColor, sideAccentMat);
        PaintGlass(build.glassColor, glassMat, 0.1f);
        PaintGlass(build.glassColor, glass2Smat, 0.1f);
        PaintGlass(build.glassColor, glassDarkMat, 0.4f);
    }

    /// <summary>Shows one colour while it is being chosen.</summary>
    public void RepaintSingleMaterial(VehicleMaterialType matType, SerializableColor color)
    {
        switch (matType)
        {
            case VehicleMaterialType.Glass:
                PaintGlass(color, glassMat, 0.1f);
                break;
            case VehicleMaterialType.GlassSecondary:
                PaintGlass(color, glass2Smat, 0.1f);
                break;
            case VehicleMaterialType.GlassDark:
                PaintGlass(color, glassDarkMat, 0.4f);
                break;
            case VehicleMaterialType.GlassBroken:
                break;
            case VehicleMaterialType.Lights:
                if (hlc != null)
                    hlc!.SetColor(color.ToColor());
                break;
            default:
                PaintSlot(color, SlotOf(matType));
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

    /// <summary>Matt below a gloss of 0.1, chrome from 0.85.</summary>
    void PaintSlot(SerializableColor color, Material? mat)
    {
        if (mat is null)
            return;
        Color c = Sound(color);
        string shader =
            c.A < 0.1f ? MatteShader
            : c.A < 0.85f ? ReflectiveShader
            : ChromeShader;
        if (mat.Shader != shader)
            mat.Shader = shader;
        mat.SetColor("_MainColor", c);
        mat.SetColor("_Color", c);
    }

    /// <summary>The colour's alpha sets how dark the panes are.</summary>
    static void PaintGlass(SerializableColor color, Material? mat, float clearest)
    {
        if (mat is null)
            return;
        Color c = Sound(color);
        float opacity = Maths.Lerp(0.1f, 0.99f, c.A);
        if (clearest > 0.1f)
            opacity = Maths.Lerp(clearest, 0.99f, opacity);
        mat.SetColor("_MainColor", c.WithAlpha(opacity));
        mat.SetColor("_Color", c.WithAlpha(opacity));
    }

    static Color Sound(SerializableColor color) =>
        new(Part(color.r), Part(color.g), Part(color.b), Part(color.a));

    static float Part(float channel) => float.IsFinite(channel) ? Maths.Clamp01(channel) : 0.5f;
}
