using System.Collections;

namespace Vostrane.Game;

public sealed partial class VehiclePaint(VehicleInfo vehicle)
{
    /// <summary>Materials that can be painted separately in the workshop.</summary>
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

    // Names of the shaders for matt paint, lacquer and chrome. The alpha value of a colour is its gloss, which selects one of
    // them.
    string MatteShader = "Matte";
    public string ReflectiveShader = "Paint";
    string ChromeShader = "Chrome";

    static readonly Color defaultChromeCol = new(0.23f, 0.23f, 0.23f);
    static readonly Color defaultGreyCol = new(0.15f, 0.15f, 0.15f, 0.15f);
    static readonly Color defaultGlassCol = new(0, 0, 0, 0.5f);

    readonly record struct PaintJob(PaintColors Colors, bool PreviewColors, bool NoWraps);

    /// <summary>Paint job requested while another one was still being applied.</summary>
    PaintJob? nextPaint;

    public void StartLooks()
    {
        if (vehicle.vehiclePreset is { } build)
            PaintFromPresetColors(build);
    }

    /// <summary>Gives a new part the vehicle's own materials.</summary>
    public void RepaintChildren(GameObject parent)
    {
        List<MeshRenderer> renderers = parent.GetAllInChildren<MeshRenderer>(true);
        if (vehicle.permaBlack)
        {
            vehicle.Materials.OverrideMaterial(renderers);
            return;
        }
        if (!vehicle.Materials.materialRegistryBuilt)
            return;
        vehicle.Materials.ApplySharedMaterials(renderers);
        RepaintMats();
    }

    /// <summary>Updates the materials after parts were fitted, and finds the spare tyres again.</summary>
    public void RefreshChildrenRenderers(bool previewCols = false, Action? onCompleteAction = null)
    {
        Log.Detail($"{vehicle.Name} refreshing child renderers");
        vehicle.StartRoutine(ChildrenRendererRefresher(previewCols, onCompleteAction));
    }

    IEnumerator ChildrenRendererRefresher(bool previewCols, Action? onCompleteAction)
    {
        if (!vehicle.permaBlack)
        {
            yield return vehicle.Materials.BuildMaterialRegistryAsync(previewCols, null);
            vehicle.Dirt.GetSpareTireDeformers();
            vehicle.Dirt.SetClimate();
            PlaceGlares();
        }
        onCompleteAction?.Invoke();
    }

    /// <summary>Moves the glares to the vehicle's lamps, whose positions depend on the fitted parts.</summary>
    void PlaceGlares()
    {
        vehicle.Get<BrakeLights>()?.Init();
        if (vehicle.hlc != null)
            vehicle.hlc!.PlaceGlares();
    }

    /// <summary>Repaints the wheels after rims, tyres or beadlocks changed; colours that the player is only trying on stay.</summary>
    public void RepaintRims() => vehicle.Materials.BuildMaterialRegistryExtAsync(true, null);

    /// <summary>Paints the vehicle in the colours of its build, after these were changed.</summary>
    public void RefreshPaint()
    {
        if (!vehicle.aiCar && vehicle.vehiclePreset is { } build)
            Paint(new PaintColors(build));
    }

    public void PaintFromPresetColors(VehiclePreset preset) => Paint(new PaintColors(preset));

    /// <summary>Paints the body in the given colour and everything else in default colours, as used for rivals.</summary>
    public void Paint(Color col) =>
        Paint(
            new PaintColors(
                col,
                DefaultAttachmentData.defaultSecColors[vehicle.vehiclePreset!.modelId].ToColor(),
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
    /// Paints the vehicle in the given colours without changing its build. With previewColors the wraps that the player is
    /// trying on are applied instead of the build's; with noWraps the wraps stay as they are. A request made while painting
    /// is carried out next.
    /// </summary>
    public void Paint(PaintColors colors, bool previewColors = false, bool noWraps = false)
    {
        if (!vehicle.IsActiveAndEnabled)
        {
            Log.Info($"Not painting {vehicle.Name}, not enabled");
            return;
        }
        nextPaint = new PaintJob(colors, previewColors, noWraps);
        if (!vehicle.painting)
            vehicle.StartRoutine(PaintCor());
    }

    IEnumerator PaintCor()
    {
        vehicle.painting = true;
        try
        {
            while (nextPaint is { } job)
            {
                nextPaint = null;
                PaintColors c = job.Colors;
                Log.Detail(
                    $"PaintCor: Painting {vehicle.Name} cols pri {c.col}, sec {c.secColor}, ter {c.terColor}, bead {c.beadColor}"
                );
                double started = Clock.Time;
                if (vehicle.hlc != null)
                    vehicle.hlc!.SetColor(c.lightsColor);
                yield return null;
                while (
                    vehicle.attachmentManager is { spawning: true } or { fullyInitialized: false }
                )
                    yield return null;
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} seconds waiting to start paint on {vehicle.Name}"
                );
                started = Clock.Time;
                while (vehicle.WheelsAreBusy)
                    yield return null;
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} seconds waiting for wheelman on {vehicle.Name}"
                );
                started = Clock.Time;
                // Brakes and similar parts have been attached to the wheels in the meantime, and don't have the vehicle's
                // materials yet.
                yield return vehicle.Materials.BuildMaterialRegistryAsync(true, null);
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} seconds waiting to build registry on {vehicle.Name}"
                );
                started = Clock.Time;
                // Makes dirt visible already here, because in the menu nothing updates it later, as driving does in a level.
                vehicle.Dirt.SetClimate();
                RepaintMats(c);
                // Rivals come to the start washed, or with a little dirt from the way there. Those in their own paint are proud of it.
                if (vehicle.aiCar)
                    vehicle.Dirt.SetDirty(vehicle.AiColor is null ? 0 : Chance.Effects.Range(0, 8));
                else
                    SetPlate();
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} painter waited for attman {vehicle.Name}"
                );
                PlaceGlares();
                if (!job.NoWraps)
                    yield return LayersRefresh(job.PreviewColors);
                Log.Detail($"PaintCor: Finished");
                Log.Detail(
                    $"Spawn waiter waited {Clock.Time - started} to finish up on {vehicle.Name}"
                );
            }
        }
        finally
        {
            vehicle.painting = false;
        }
    }

    /// <summary>
    /// Applies the wraps over fresh paint: those of the build, or with tempColors those that the player is trying on. If
    /// there are none, old wraps are removed.
    /// </summary>
    IEnumerator LayersRefresh(bool tempColors)
    {
        Log.Detail($"PaintCor: Before LayersRefresh");
        Log.Detail($"refreshing wrap layers {vehicle.Name}");
        if (wrapper != null || vehicle.vehiclePreset is { wrapLayers.Count: > 0 })
            yield return Wrapper.LayerRefresher(!tempColors);
        yield return null;
        Log.Detail($"PaintCor: After LayersRefresh");
    }

    public void RepaintMats()
    {
        if (vehicle.vehiclePreset is { } build)
            RepaintMats(new PaintColors(build));
    }

    /// <summary>Sets the colours of all materials at once. Wraps stay, as they lie on top.</summary>
    void RepaintMats(PaintColors colors)
    {
        PaintTempMat(colors.col, vehicle.Materials.mainMat);
        PaintTempMat(colors.secColor, vehicle.Materials.chromeMat);
        PaintTempMat(colors.terColor, vehicle.Materials.rimMat);
        PaintTempMat(colors.beadColor, vehicle.Materials.beadlockMat);
        foreach (Material? pane in vehicle.Dirt.Panes())
            PaintTempMat(colors.glassColor, pane);
        PaintTempMat(colors.glassColor, vehicle.Materials.glassBrokenMat);
        vehicle.Dirt.cleanedWindows = false;
        PaintTempMat(colors.bedColor, vehicle.Materials.bedPGreyMat);
        PaintTempMat(colors.bedColor, vehicle.Materials.roughMetalMat);
        PaintTempMat(colors.undercarriageColor, vehicle.Materials.undercarriageMat);
        PaintTempMat(colors.exhaustColor, vehicle.Materials.exhaustMat);
        PaintTempMat(colors.cageColor, vehicle.Materials.cageMat);
        PaintTempMat(colors.bumper1Color, vehicle.Materials.bumper1Mat);
        PaintTempMat(colors.bumper2Color, vehicle.Materials.bumper2Mat);
        PaintTempMat(colors.sideAccentColor, vehicle.Materials.sideAccentMat);
        if (vehicle.aiCar || vehicle.vehiclePreset is not { } own)
            return;
        vehicle.Dirt.currentDirtColorGoal = own.dirtColor.ToColor();
        vehicle.Dirt.SetDirty(100 * own.dirtiness);
    }

    /// <summary>Shows a colour on one material while the player is choosing it.</summary>
    public void RepaintSingleMaterial(VehicleMaterialType matType, Color color)
    {
        if (matType == VehicleMaterialType.Lights)
        {
            if (vehicle.hlc != null)
                vehicle.hlc!.SetColor(color);
        }
        else if (Enum.IsDefined(matType))
            PaintTempMat(color, SlotOf(matType));
        else
            Log.Warning($"Unhandled material type: {matType}");
    }

    /// <summary>Whether any part of the vehicle has paint of the given type.</summary>
    public bool Wears(VehicleMaterialType type) =>
        type == VehicleMaterialType.Lights
            ? vehicle.Materials.amtHeadlights > 0
            : SlotOf(type) is { } paint
                && vehicle
                    .Object.GetAllInChildren<MeshRenderer>()
                    .Exists(r => r.Materials.Contains(paint));

    Material? SlotOf(VehicleMaterialType type) =>
        type switch
        {
            VehicleMaterialType.Main => vehicle.Materials.mainMat,
            VehicleMaterialType.Chrome => vehicle.Materials.chromeMat,
            VehicleMaterialType.Rim => vehicle.Materials.rimMat,
            VehicleMaterialType.Beadlock => vehicle.Materials.beadlockMat,
            VehicleMaterialType.Glass => vehicle.Materials.glassMat,
            VehicleMaterialType.GlassBroken => vehicle.Materials.glassBrokenMat,
            VehicleMaterialType.GlassSecondary => vehicle.Materials.glass2Smat,
            VehicleMaterialType.GlassDark => vehicle.Materials.glassDarkMat,
            VehicleMaterialType.Bed => vehicle.Materials.bedPGreyMat,
            VehicleMaterialType.RoughMetal => vehicle.Materials.roughMetalMat,
            VehicleMaterialType.Undercarriage => vehicle.Materials.undercarriageMat,
            VehicleMaterialType.Exhaust => vehicle.Materials.exhaustMat,
            VehicleMaterialType.Cage => vehicle.Materials.cageMat,
            VehicleMaterialType.Bumper1 => vehicle.Materials.bumper1Mat,
            VehicleMaterialType.Bumper2 => vehicle.Materials.bumper2Mat,
            _ => vehicle.Materials.sideAccentMat,
        };

    /// <summary>
    /// Paints one material. The colour's alpha is its gloss: below 0.1 matt, below 0.85 lacquer, above that chrome.
    /// </summary>
    public void PaintTempMat(Color c, Material? mat)
    {
        if (mat is null)
            return;
        bool glass =
            mat == vehicle.Materials.glassMat
            || mat == vehicle.Materials.glass2Smat
            || mat == vehicle.Materials.glassDarkMat
            || mat == vehicle.Materials.glassBrokenMat;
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

    /// <summary>Converts a value from one range to another, limited to the new range.</summary>
    static float MapAndLerp(
        float input,
        float inputMin,
        float inputMax,
        float outputMin,
        float outputMax
    ) =>
        Maths.Lerp(outputMin, outputMax, Maths.Clamp01((input - inputMin) / (inputMax - inputMin)));

    /// <summary>Paints the panes; the colour's alpha sets how dark they are.</summary>
    public void PaintGlass(Color c, Material mat)
    {
        float opacity = Maths.Lerp(0.1f, 0.99f, c.A);
        if (mat == vehicle.Materials.glassDarkMat)
            opacity = Maths.Lerp(0.4f, 0.99f, opacity);
        float rimPower = Maths.Lerp(0.54f, 0.08f, c.A);
        if (mat == vehicle.Materials.glassBrokenMat)
            (c, opacity) = (Color.Lerp(c, Color.White, 0.5f), 1);
        mat.SetFloat("_RimPower", rimPower);
        mat.SetColor("_MainColor", c.WithAlpha(opacity));
        mat.SetColor("_Color", c.WithAlpha(opacity));
        mat.SetFloat("_Reflectivity", Maths.Lerp(1, 0.6f, opacity));
    }
}
