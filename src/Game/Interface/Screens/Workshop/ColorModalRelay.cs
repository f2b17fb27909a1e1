using System.Collections;
using static Vostrane.Game.UIManager;
using VehicleMaterialType = Vostrane.Game.VehiclePaint.VehicleMaterialType;

namespace Vostrane.Game;

/// <summary>
/// The paint menu: previews colours on the vehicle and shows their price. The vehicle's saved colours change only when the
/// paint is bought; leaving the menu restores them.
/// </summary>
sealed partial class ColorModalRelay : Screen
{
    // The body's colour in the preview. The fields below it are the previewed colours of the other parts, such as bed and
    // bumpers.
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

    /// <summary>The part of the vehicle, such as its body or bumpers, whose colour the player is choosing now.</summary>
    ColorPickerMode colorPickerMode;

    public WrapManager wrapManager = null!;
    public ColourPicker colorPicker = null!;

    /// <summary>
    /// The colour picker's slider for the gloss or opacity of the colour. <see cref="ColorGlossText"/> describes its value in
    /// words.
    /// </summary>
    GameObject ColorGlossSlider = null!;
    Text ColorGlossText = null!;

    Button paintPriceText = null!;
    int paintPrice;
    int paintGoldPrice;

    /// <summary>
    /// False while the menu itself changes the colour picker, so that this doesn't count as a choice by the player.
    /// </summary>
    bool listening = true;

    /// <summary>
    /// Whether the vehicle may be repainted now; it is repainted at most once in a frame. If another colour is picked in the
    /// same frame, <see cref="late"/> keeps it for the next one.
    /// </summary>
    bool canRefreshPaint = true;
    Color? late;

    /// <summary>True once the vehicle shows its saved paint again, so that closing the menu doesn't need to restore it.</summary>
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

    /// <summary>
    /// Restores the old paint however the player leaves the menu, for example to a mission that earns the missing money.
    /// </summary>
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

    /// <summary>The previewed colour of a part of the paintwork.</summary>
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

    /// <summary>Whether the vehicle has anything to paint in this part of the paintwork.</summary>
    bool Has(ColorPickerMode mode) =>
        mode switch
        {
            // Coloured lamps cost gold, which only exists for players signed in to an account.
            ColorPickerMode.Lights => BackendLogin.Instance.LoggedIn,
            _ => Vehicle.Living()?.Paint.Wears(MaterialOf(mode)) ?? true,
        };

    /// <summary>
    /// Discards previewed colours: shows the vehicle's saved ones, and sets the picker to that of the selected part.
    /// </summary>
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

    /// <summary>Sets the colour picker to the colour of the selected wrap layer.</summary>
    public void ShowWrapColour(Color colour)
    {
        (bool before, listening, late) = (listening, false, null);
        colorPicker.Colour = colour;
        listening = before;
    }

    /// <summary>Previews a colour that was picked.</summary>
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

    /// <summary>
    /// Updates the menu's texts: the finish of the selected colour, the part that it is for, and the price of all changes.
    /// </summary>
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

    /// <summary>Text id that describes a gloss value, such as matt.</summary>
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
