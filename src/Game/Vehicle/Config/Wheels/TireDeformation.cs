namespace Vostrane.Game;

/// <summary>Tells a tyre's material where the ground presses it, how flat it is and how dirty.</summary>
public class TireDeformation : BaseComponent
{
    /// <summary>The contact solver of the wheel; spare and shown tyres have none.</summary>
    Contavo? wheelCollider;
    public Wheel? wheel;

    [LevelValue]
    float thisTireDeformationMultiplier = 1;

    /// <summary>Pressure multiplier from the wheel set-up.</summary>
    public float setupMultiplier;

    /// <summary>0 at full pressure, 1 for a flat tyre.</summary>
    float pressureMult;
    public float dirtiness;
    public Color dirtColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>Whether the picture quality lets tyres give way.</summary>
    bool deformable;
    public bool isSpare;

    /// <summary>Metres that the sides of a soft tyre stand out.</summary>
    const float Bulge = 0.05f;

    /// <summary>Share of the bulge that a hard tyre has from the weight on it.</summary>
    const float Standing = 0.3f;

    /// <summary>How far the weight flattens the tyre, 0 to -2.</summary>
    public float VerticalPressure { get; private set; }

    [DoNotClearOnDestroy]
    MeshRenderer? tyre;

    /// <summary>Last values given to the tyre's materials, and the number of materials.</summary>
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
        deformable = SettingsDataManager.qualityLevel.Value > 1;
    }

    /// <summary>Flattens the tyre where it stands on the ground, if the picture is to be that good.</summary>
    void ShowPress()
    {
        if (tyre == null)
            return;
        Contavo solver = wheel!.newContavo;
        // The solver lets a soft tyre sink in; this is where the ground really is.
        Vector3 ground = solver.wheelHit.raycastHit.Point - solver.wheel.worldPosition;
        tyre!.Press =
            deformable && solver.isGrounded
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
            dirtiness = build.dirtiness;
            dirtColor = VehicleDirt.Earth(build.dirtColor.ToColor());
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
        // Values change in steps that the eye can't tell apart, since each change costs the renderer some work.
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
