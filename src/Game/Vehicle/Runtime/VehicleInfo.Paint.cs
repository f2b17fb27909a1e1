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
    string MatteShader = "Matte";
    string ReflectiveShader = "Paint";
    string ChromeShader = "Chrome";

    static readonly Color defaultChromeCol = new(0.23f, 0.23f, 0.23f);
    static readonly Color defaultGreyCol = new(0.15f, 0.15f, 0.15f, 0.15f);
    static readonly Color defaultGlassCol = new(0, 0, 0, 0.5f);

    readonly record struct PaintJob(PaintColors Colors, bool PreviewColors, bool NoWraps);

    /// <summary>What was asked for while other colours were being put on.</summary>
    PaintJob? nextPaint;
    public bool paintedAtLeastOnce;

    void StartLooks()
    {
        if (vehiclePreset is { } build)
            PaintFromPresetColors(build);
    }

    /// <summary>Gives a new part the vehicle's own materials.</summary>
    public void RepaintChildren(GameObject parent)
    {
        List<MeshRenderer> renderers = parent.GetAllInChildren<MeshRenderer>(true);
        if (permaBlack)
        {
            OverrideMaterial(renderers);
            return;
        }
        if (!materialRegistryBuilt)
            return;
        ApplySharedMaterials(renderers);
        RepaintMats();
    }

    /// <summary>After parts were fitted: whose materials they wear, and which tyres are spare ones.</summary>
    public void RefreshChildrenRenderers(bool previewCols = false, Action? onCompleteAction = null)
    {
        Log.Detail($"{Name} refreshing child renderers");
        StartRoutine(ChildrenRendererRefresher(previewCols, onCompleteAction));
    }

    IEnumerator ChildrenRendererRefresher(bool previewCols, Action? onCompleteAction)
    {
        if (!permaBlack)
        {
            yield return BuildMaterialRegistryAsync(previewCols, null);
            GetSpareTireDeformers();
            SetClimate();
        }
        onCompleteAction?.Invoke();
    }

    /// <summary>After wheels, tyres or beadlocks changed; what a menu shows on them stays.</summary>
    public void RepaintRims() => BuildMaterialRegistryExtAsync(true, null);

    /// <summary>Paints the vehicle in its own build's colours, after any change to them.</summary>
    public void RefreshPaint()
    {
        if (!aiCar && vehiclePreset is { } build)
            Paint(new PaintColors(build));
    }

    void PaintFromPresetColors(VehiclePreset preset) => Paint(new PaintColors(preset));

    /// <summary>All of it in one colour and what goes with it, as rivals come.</summary>
    public void Paint(Color col) =>
        Paint(
            new PaintColors(
                col,
                DefaultAttachmentData.defaultSecColors[vehiclePreset!.modelId].ToColor(),
                defaultChromeCol,
                Color.White,
                new Color(0.5f, 0.5f, 0.5f),
                defaultGlassCol,
                new Color(0.5f, 0.5f, 0.5f),
                defaultGreyCol,
                defaultChromeCol,
                defaultChromeCol,
                defaultGreyCol,
                defaultChromeCol,
                defaultGreyCol
            )
        );

    /// <summary>
    /// Shows these colours; the build keeps its own. previewColors lays on the wraps that a menu tries on instead of the
    /// build's, noWraps leaves them as they are. A wish during a running job is the next one.
    /// </summary>
    public void Paint(PaintColors colors, bool previewColors = false, bool noWraps = false)
    {
        if (!IsActiveAndEnabled)
        {
            Log.Info($"Not painting {Name}, not enabled");
            return;
        }
        nextPaint = new PaintJob(colors, previewColors, noWraps);
        if (!painting)
            StartRoutine(PaintCor());
    }

    IEnumerator PaintCor()
    {
        painting = true;
        try
        {
            while (nextPaint is { } job)
            {
                nextPaint = null;
                PaintColors c = job.Colors;
                Log.Detail(
                    $"PaintCor: Painting {Name} cols pri {c.col}, sec {c.secColor}, ter {c.terColor}, bead {c.beadColor}"
                );
                double started = Clock.Time;
                if (hlc != null)
                    hlc!.SetColor(c.lightsColor);
                yield return null;
                while (attachmentManager is { spawning: true } or { fullyInitialized: false })
                    yield return null;
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} seconds waiting to start paint on {Name}"
                );
                started = Clock.Time;
                while (WheelsAreBusy)
                    yield return null;
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} seconds waiting for wheelman on {Name}"
                );
                started = Clock.Time;
                // Brakes and the like hang on the wheels by now, where nobody has looked for them yet.
                yield return BuildMaterialRegistryAsync(true, null);
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} seconds waiting to build registry on {Name}"
                );
                started = Clock.Time;
                RepaintMats(c);
                if (aiCar)
                    SetDirty(Chance.Effects.Range(0, 100));
                else
                    SetPlate();
                paintedAtLeastOnce = true;
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} painter waited for attman {Name}"
                );
                Get<BrakeLights>()?.Init();
                if (hlc != null)
                    hlc!.PlaceGlares();
                if (!job.NoWraps)
                    yield return LayersRefresh(job.PreviewColors);
                Log.Detail($"PaintCor: Finished");
                Log.Detail($"Spawn waiter waited {Clock.Time - started} to finish up on {Name}");
            }
        }
        finally
        {
            painting = false;
        }
    }

    /// <summary>
    /// The end of each paint job: lays the wraps over the fresh paint, those of the build, or with tempColors those that a
    /// menu tries on. Without any it takes the old ones off.
    /// </summary>
    IEnumerator LayersRefresh(bool tempColors)
    {
        Log.Detail($"PaintCor: Before LayersRefresh");
        Log.Detail($"refreshing wrap layers {Name}");
        if (wrapper != null || vehiclePreset is { wrapLayers.Count: > 0 })
            yield return Wrapper.LayerRefresher(!tempColors);
        yield return null;
        Log.Detail($"PaintCor: After LayersRefresh");
    }

    void RepaintMats()
    {
        if (vehiclePreset is { } build)
            RepaintMats(new PaintColors(build));
    }

    /// <summary>Puts colours on all materials at once. Wraps lie over them and stay.</summary>
    void RepaintMats(PaintColors colors)
    {
        PaintTempMat(colors.col, mainMat);
        PaintTempMat(colors.secColor, chromeMat);
        PaintTempMat(colors.terColor, rimMat);
        PaintTempMat(colors.beadColor, beadlockMat);
        foreach (Material? pane in Panes())
            PaintTempMat(colors.glassColor, pane);
        PaintTempMat(colors.glassColor, glassBrokenMat);
        cleanedWindows = false;
        PaintTempMat(colors.bedColor, bedPGreyMat);
        PaintTempMat(colors.bedColor, roughMetalMat);
        PaintTempMat(colors.undercarriageColor, undercarriageMat);
        PaintTempMat(colors.exhaustColor, exhaustMat);
        PaintTempMat(colors.cageColor, cageMat);
        PaintTempMat(colors.bumper1Color, bumper1Mat);
        PaintTempMat(colors.bumper2Color, bumper2Mat);
        PaintTempMat(colors.sideAccentColor, sideAccentMat);
        if (aiCar || vehiclePreset is not { } own)
            return;
        currentDirtColorGoal = own.dirtColor.ToColor();
        SetDirty(100 * own.dirtiness);
    }

    /// <summary>The body in its build's colour, without the rest.</summary>
    public void RepaintMain()
    {
        if (vehiclePreset is { } build)
            PaintTempMat(new PaintColors(build).col, mainMat);
    }

    /// <summary>Shows one colour while it is being chosen.</summary>
    public void RepaintSingleMaterial(VehicleMaterialType matType, Color color)
    {
        if (matType == VehicleMaterialType.Lights)
        {
            if (hlc != null)
                hlc!.SetColor(color);
        }
        else if (Enum.IsDefined(matType))
            PaintTempMat(color, SlotOf(matType));
        else
            Log.Warning($"Unhandled material type: {matType}");
    }

    /// <summary>Whether anything on the vehicle wears that paint now.</summary>
    public bool Wears(VehicleMaterialType type) =>
        type == VehicleMaterialType.Lights
            ? amtHeadlights > 0
            : SlotOf(type) is { } paint
                && Object.GetAllInChildren<MeshRenderer>().Exists(r => r.Materials.Contains(paint));

    Material? SlotOf(VehicleMaterialType type) =>
        type switch
        {
            VehicleMaterialType.Main => mainMat,
            VehicleMaterialType.Chrome => chromeMat,
            VehicleMaterialType.Rim => rimMat,
            VehicleMaterialType.Beadlock => beadlockMat,
            VehicleMaterialType.Glass => glassMat,
            VehicleMaterialType.GlassBroken => glassBrokenMat,
            VehicleMaterialType.GlassSecondary => glass2Smat,
            VehicleMaterialType.GlassDark => glassDarkMat,
            VehicleMaterialType.Bed => bedPGreyMat,
            VehicleMaterialType.RoughMetal => roughMetalMat,
            VehicleMaterialType.Undercarriage => undercarriageMat,
            VehicleMaterialType.Exhaust => exhaustMat,
            VehicleMaterialType.Cage => cageMat,
            VehicleMaterialType.Bumper1 => bumper1Mat,
            VehicleMaterialType.Bumper2 => bumper2Mat,
            _ => sideAccentMat,
        };

    /// <summary>Paints one material. Gloss is matt below 0.1, lacquer below 0.85 and chrome from there on.</summary>
    void PaintTempMat(Color c, Material? mat)
    {
        if (mat is null)
            return;
        bool glass =
            mat == glassMat || mat == glass2Smat || mat == glassDarkMat || mat == glassBrokenMat;
        if (glass)
        {
            PaintGlass(c, mat);
            return;
        }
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
    static float MapAndLerp(
        float input,
        float inputMin,
        float inputMax,
        float outputMin,
        float outputMax
    ) =>
        Maths.Lerp(outputMin, outputMax, Maths.Clamp01((input - inputMin) / (inputMax - inputMin)));

    /// <summary>The colour's alpha sets how dark the panes are.</summary>
    void PaintGlass(Color c, Material mat)
    {
        float opacity = Maths.Lerp(0.1f, 0.99f, c.A);
        if (mat == glassDarkMat)
            opacity = Maths.Lerp(0.4f, 0.99f, opacity);
        float rimPower = Maths.Lerp(0.54f, 0.08f, c.A);
        if (mat == glassBrokenMat)
            (c, opacity) = (Color.Lerp(c, Color.White, 0.5f), 1);
        mat.SetFloat("_RimPower", rimPower);
        mat.SetColor("_MainColor", c.WithAlpha(opacity));
        mat.SetColor("_Color", c.WithAlpha(opacity));
        mat.SetFloat("_Reflectivity", Maths.Lerp(1, 0.6f, opacity));
    }
}
