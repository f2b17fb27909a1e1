namespace Vostrane.Game;

/// <summary>Brake, tail and reversing lamps; they brighten and fade within a tenth of a second.</summary>
public class BrakeLights : BaseComponent
{
    const float FadeTime = 0.1f;

    public CarController? carController;
    public Drivetrain? drivetrain;
    public VehicleInfo? vehicleInfo;

    /// <summary>Written by the headlights: tail lamps go with them.</summary>
    public bool headlightsOn;

    /// <summary>0 to 1.</summary>
    public float intensityValue;
    public float intensityValueR;

    /// <summary>What the lamps throw on the ground behind.</summary>
    public Light? glow;

    bool initialized;

    /// <summary>Once the vehicle is painted: before, its lamps aren't known.</summary>
    public void Init()
    {
        vehicleInfo = Get<VehicleInfo>();
        drivetrain = Get<Drivetrain>();
        initialized = true;
    }

    protected override void OnFrame()
    {
        if (!initialized)
            return;
        carController = drivetrain!.carController;
        float step = Clock.Delta / FadeTime;
        float reverse = Maths.MoveTowards(intensityValueR, drivetrain.gear == 0 ? 1 : 0, step);
        bool braking = carController != null && carController!.brakeKey;
        float brake = Maths.MoveTowards(
            intensityValue,
            braking ? 1
                : headlightsOn ? 0.5f
                : 0,
            step
        );
        if (reverse == intensityValueR && brake == intensityValue)
            return;
        (intensityValueR, intensityValue) = (reverse, brake);
        Write(vehicleInfo!.existingRevMats, new Color(reverse, reverse, reverse));
        Write(vehicleInfo.existingBrakeMats, new Color(1.4f * brake, 0.1f * brake, 0.08f * brake));
        if (glow == null)
            return;
        glow!.Enabled = brake + reverse > 0.01f;
        glow.Intensity = 0.35f * brake + 0.35f * brake * brake + 0.7f * reverse;
        glow.Colour = Color.Lerp(
            new Color(1, 0.12f, 0.08f),
            Color.White,
            reverse / MathF.Max(brake + reverse, 0.01f)
        );
    }

    static void Write(List<Material> lamps, Color color) =>
        VehicleInfo.SetGroupEmission(lamps, "_EmissionColor", color);
}
