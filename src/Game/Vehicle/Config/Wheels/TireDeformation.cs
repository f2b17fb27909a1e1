namespace Vostrane.Game;

/// <summary>
/// Makes a tyre look dirty, and flattened where it touches the ground, by passing the values for this to its material.
/// </summary>
public class TireDeformation : BaseComponent
{
    /// <summary>The wheel's contact solver; null for spare and display tyres.</summary>
    Contavo? wheelCollider;
    public Wheel? wheel;

    [LevelValue]
    float thisTireDeformationMultiplier = 1;

    /// <summary>
    /// Changes how much the tyre flattens, by the wheel set-up: 0 is normal, 1 doubles the flattening, and -1 prevents it.
    /// </summary>
    public float setupMultiplier;

    /// <summary>How flat the tyre is: 0 at full pressure, 1 without air.</summary>
    float pressureMult;
    public float dirtiness { get; private set; }
    Color dirtColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>Sets dirt from 0 to 1 and its colour; tyres on the ground take them from their vehicle.</summary>
    public void Soil(float dirt, Color colour) => (dirtiness, dirtColor) = (dirt, colour);

    /// <summary>Whether the graphics quality allows tyres to be deformed.</summary>
    bool deformable;
    public bool isSpare;

    /// <summary>Distance in metres by which the sides of a soft tyre bulge out.</summary>
    const float Bulge = 0.05f;

    /// <summary>How much a fully inflated tyre bulges under the vehicle's weight, as a fraction of Bulge.</summary>
    const float Standing = 0.3f;

    /// <summary>
    /// The way from the hub to the ground in a photo, for which wheels are set down on the ground that one sees; null otherwise.
    /// </summary>
    public Vector3? GroundInPhoto { private get; set; }

    /// <summary>
    /// How far the vehicle's weight flattens the tyre. The value is never positive: 0 means not at all, and -2 is the most.
    /// </summary>
    public float VerticalPressure { get; private set; }

    [DoNotClearOnDestroy]
    MeshRenderer? tyre;

    /// <summary>
    /// Values last written to the tyre's materials, and the number of materials. They are only written again after a change.
    /// </summary>
    [NotCopied]
    (float Dirtiness, Color Colour, int Slots) shown = (-1, default, 0);

    protected override void OnEnabled() => Init();

    void Init()
    {
        if (wheelCollider == null)
            wheelCollider = GetInParents<Contavo>(true);
        if (wheelCollider != null)
            wheel = wheelCollider!.Get<Wheel>();
        tyre = Get<MeshRenderer>();
        if (tyre != null)
            tyre.IsStoodOn = wheel != null && !isSpare;
        deformable = SettingsDataManager.qualityLevel.Value > 1;
    }

    /// <summary>Flattens the tyre where it touches the ground, if the graphics quality allows it.</summary>
    void ShowPress()
    {
        if (tyre == null)
            return;
        Contavo solver = wheel!.newContavo;
        // Use the real ground position, because the solver lets a soft tyre sink into the ground.
        Vector3 ground =
            GroundInPhoto ?? solver.wheelHit.raycastHit.Point - solver.wheel.worldPosition;
        tyre!.Press =
            GroundInPhoto != null || deformable && solver.isGrounded
                ? new Vector4(
                    ground,
                    Bulge * (Standing - VerticalPressure) / (0.5f * wheel!.tireWidth)
                )
                : default;
    }

    protected override void OnAfterFrame()
    {
        if (
            wheel != null
            && wheel!.drivetrain is { vehicleInfo: { vehiclePreset: { } build } vehicle }
        )
        {
            if (!vehicle.visible)
                return;
            Soil(vehicle.Dirt.Seen, VehicleDirt.Earth(build.dirtColor.ToColor()));
            pressureMult = 1 - wheel.Spec.fakePressureMult;
            VerticalPressure = Math.Clamp(
                pressureMult
                    * -6
                    * wheel.tireRadius
                    * thisTireDeformationMultiplier
                    * (1 + setupMultiplier),
                -2,
                0
            );
            ShowPress();
        }
        if (tyre == null)
            return;
        // Round the values to steps that are too small to see, because each change costs rendering time.
        (float, Color, int) look = (
            MathF.Round(dirtiness * 50) / 50,
            dirtColor,
            tyre!.Materials.Count
        );
        if (look == shown)
            return;
        shown = look;
        for (int slot = 0; slot < tyre.Materials.Count; slot++)
        {
            tyre.SetValue(slot, "_Dirtiness", shown.Dirtiness);
            tyre.SetValue(slot, "_DirtColor", dirtColor);
        }
    }
}
