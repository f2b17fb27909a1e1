using System.Collections;
using static Vostrane.Game.UIManager;
using VehicleMaterialType = Vostrane.Game.VehiclePaint.VehicleMaterialType;

namespace Vostrane.Game;

/// <summary>
/// The paint menu: tries colours on the vehicle in view, says what they cost, and writes them into its build when they
/// are paid for. Until then the build keeps its own, and leaving brings those back.
/// </summary>
sealed partial class ColorModalRelay : Screen
{
    // The colours that are being tried on.
    Color tempColor;
    Color tempSecColor;
    Color tempTerColor;
    Color tempGlassColor;
    Color tempBedColor;
    Color tempUndercarriageColor;
    Color tempExhaustColor;
    Color tempCageColor;
    Color tempBumper1Color;
    Color tempBumper2Color;
    Color tempSideAccentColor;
    Color tempLightsColor = Color.White;
    Color tempBeadColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>The part of the paintwork that the picker's colour is for.</summary>
    ColorPickerMode colorPickerMode;

    public WrapManager wrapManager = null!;
    public ColourPicker colorPicker = null!;

    /// <summary>The picker's slider for gloss or opacity, and the words for where it stands.</summary>
    GameObject ColorGlossSlider = null!;
    Text ColorGlossText = null!;

    Button paintPriceText = null!;
    int paintPrice;
    int paintGoldPrice;

    /// <summary>False while the menu itself sets the picker.</summary>
    bool listening = true;

    /// <summary>Paint is changed at most once a frame; the latest colour that came too soon waits for the next.</summary>
    bool canRefreshPaint = true;
    Color? late;

    /// <summary>The vehicle wears the paint of its build again.</summary>
    bool isDone;

    bool lateStartFinished => Ui is { Opening.lateStartFinished: true };

    VehicleInfo? Vehicle => PlayerVehicle.Current;

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    protected override void Open()
    {
        canRefreshPaint = true;
        colorPickerMode = ColorPickerMode.Primary;
        isDone = false;
        Ui.Viewpoint.LookFrom(40, 6);
        wrapManager.Open(Vehicle);
        RefreshColorModal();
        ShowTargets();
    }

    /// <summary>Puts the old paint back however the player leaves, such as to missions that pay what is missing.</summary>
    protected override void Closed()
    {
        if (isDone || Vehicle is not { } vehicle)
            return;
        wrapManager.DiscardLayers();
        vehicle.Paint.RefreshPaint();
    }

    public void LoadTempColorsFromPreset()
    {
        (
            tempColor,
            tempSecColor,
            tempTerColor,
            tempLightsColor,
            tempBeadColor,
            tempGlassColor,
            tempBedColor,
            tempUndercarriageColor,
            tempExhaustColor,
            tempCageColor,
            tempBumper1Color,
            tempBumper2Color,
            tempSideAccentColor
        ) = new PaintColors(Build);
        wrapManager.wrapLayerSelector.LoadPrefabLayers();
    }

    /// <summary>The colour that is being tried on for a target.</summary>
    public ref Color ColorOf(ColorPickerMode mode)
    {
        switch (mode)
        {
            case ColorPickerMode.Primary:
                return ref tempColor;
            case ColorPickerMode.Secondary:
                return ref tempSecColor;
            case ColorPickerMode.Tertiary:
                return ref tempTerColor;
            case ColorPickerMode.Lights:
                return ref tempLightsColor;
            case ColorPickerMode.Beadlocks:
                return ref tempBeadColor;
            case ColorPickerMode.Glass:
                return ref tempGlassColor;
            case ColorPickerMode.Bed:
                return ref tempBedColor;
            case ColorPickerMode.Undercarriage:
                return ref tempUndercarriageColor;
            case ColorPickerMode.Exhaust:
                return ref tempExhaustColor;
            case ColorPickerMode.Cage:
                return ref tempCageColor;
            case ColorPickerMode.Bumper1:
                return ref tempBumper1Color;
            case ColorPickerMode.Bumper2:
                return ref tempBumper2Color;
            case ColorPickerMode.SideAccent:
                return ref tempSideAccentColor;
            default:
                throw new ArgumentOutOfRangeException(nameof(mode), mode, "has no paint");
        }
    }

    static VehiclePaint.VehicleMaterialType MaterialOf(ColorPickerMode mode) =>
        mode switch
        {
            ColorPickerMode.Primary => VehiclePaint.VehicleMaterialType.Main,
            ColorPickerMode.Secondary => VehiclePaint.VehicleMaterialType.Chrome,
            ColorPickerMode.Tertiary => VehiclePaint.VehicleMaterialType.Rim,
            ColorPickerMode.Beadlocks => VehiclePaint.VehicleMaterialType.Beadlock,
            _ => Enum.Parse<VehiclePaint.VehicleMaterialType>(mode.ToString()),
        };

    /// <summary>Whether the vehicle in view has anything of that colour.</summary>
    bool Has(ColorPickerMode mode) =>
        mode switch
        {
            // Coloured lamps are paid in gold, which needs an account.
            ColorPickerMode.Lights => BackendLogin.Instance.LoggedIn,
            _ => Vehicle.Living()?.Paint.Wears(MaterialOf(mode)) ?? true,
        };

    /// <summary>Shows the build's own colours again, and the present target's in the picker.</summary>
    void RefreshColorModal()
    {
        LoadTempColorsFromPreset();
        SetColorPickerMode(colorPickerMode);
    }

    public void SetColorPickerMode(ColorPickerMode mode)
    {
        (listening, late) = (false, null);
        colorPickerMode = mode;
        ColorGlossSlider.Active = ColorGlossText.Object.Active = mode != ColorPickerMode.Lights;
        if (mode != ColorPickerMode.Wrap)
            colorPicker.Colour = ColorOf(mode);
        wrapManager.SetWrapMode(mode == ColorPickerMode.Wrap);
        listening = true;
        ShowColour();
    }

    /// <summary>Shows the colour of the layer that the wrap editor has selected.</summary>
    public void ShowWrapColour(Color colour)
    {
        (bool before, listening, late) = (listening, false, null);
        colorPicker.Colour = colour;
        listening = before;
    }

    /// <summary>Tries a picked colour on.</summary>
    void SetTempColor(Color colour)
    {
        if (!listening)
            return;
        if (!lateStartFinished || !canRefreshPaint)
        {
            late = colour;
            return;
        }
        if (colorPickerMode == ColorPickerMode.Wrap)
        {
            wrapManager.SetColor(colour);
            StartRoutine(PaintWaiter());
            return;
        }
        ColorOf(colorPickerMode) = colour;
        ShowColour();
        SendPaintSingleMat(colour, MaterialOf(colorPickerMode));
        StartRoutine(PaintWaiter());
    }

    /// <summary>Says what finish the colour has, and what all of them cost now.</summary>
    void ShowColour()
    {
        ColorGlossText.Content = Labels.T(
            colorPickerMode is ColorPickerMode.Glass or ColorPickerMode.Wrap
                ? "Opacity"
                : FinishOf(ColorOf(colorPickerMode).A)
        );
        ShowPrice();
        ShowTarget();
    }

    /// <summary>The text id of a finish.</summary>
    static string FinishOf(float gloss) =>
        gloss < 0.1f ? "Matte"
        : gloss < 0.4f ? "SemiGloss"
        : gloss < 0.85f ? "Gloss"
        : gloss < 0.925f ? "BrushedMetal"
        : "Chrome";

    IEnumerator PaintWaiter()
    {
        canRefreshPaint = false;
        yield return null;
        canRefreshPaint = true;
        if (late is { } colour)
        {
            late = null;
            SetTempColor(colour);
        }
    }

    void SendPaintSingleMat(Color colour, VehiclePaint.VehicleMaterialType type) =>
        Vehicle.Living()?.Paint.RepaintSingleMaterial(type, colour);

    void ResetColors()
    {
        wrapManager.DiscardLayers();
        Ui.VehicleCare.ResetColors();
        wrapManager.Open(Vehicle);
        RefreshColorModal();
    }

    void ToggleLightsInMenu(bool on) => Ui.Workshop.ToggleLightsInMenu(on);
}
