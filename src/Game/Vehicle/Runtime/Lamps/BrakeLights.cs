namespace Vostrane.Game;

/// <summary>Brake, tail and reversing lamps; they brighten and fade within a tenth of a second.</summary>
public class BrakeLights : BaseComponent
{
    const float FadeTime = 0.1f;

    /// <summary>
    /// Name of the objects that show the glare of the brake lamps. The code for the headlights leaves objects with this name
    /// alone.
    /// </summary>
    public const string Glare = "Taillamp";

    CarController? carController;
    Drivetrain? drivetrain;
    VehicleInfo? vehicleInfo;

    /// <summary>Whether the headlights are on; the tail lamps are on with them.</summary>
    public bool headlightsOn;

    /// <summary>Brightness of the brake lamps, 0 to 1.</summary>
    public float intensityValue { get; private set; }
    float intensityValueR;

    /// <summary>
    /// By day the light of the lamps on the ground is this much weaker. Otherwise the vehicle's own shadow would be red.
    /// </summary>
    const float GlowByDay = 0.12f;

    /// <summary>Light of the brake and reversing lamps on the ground behind the vehicle.</summary>
    public Light? glow;

    /// <summary>Brake lamp glares on each side: -1 left, 1 right.</summary>
    readonly Dictionary<int, Flare> glares = [];

    bool initialized;

    /// <summary>
    /// Finds the lamps. Called whenever the vehicle was painted or its parts were changed, because the lamps may then be
    /// elsewhere.
    /// </summary>
    public void Init()
    {
        vehicleInfo = Get<VehicleInfo>();
        drivetrain = Get<Drivetrain>();
        initialized = true;
        foreach (int side in (int[])[-1, 1])
        {
            Vector3? middle = vehicleInfo!.Materials.MiddleOfLamps(
                vehicleInfo.Materials.existingBrakeMats,
                side,
                false
            );
            glares.TryGetValue(side, out Flare? glare);
            if (middle is { } place && glare != null)
                glare.Object.LocalPosition = place;
            else if (middle is { } first)
                glares[side] = AddGlare(first);
            else if (glares.Remove(side) && glare != null)
                GameObject.Destroy(glare.Object);
        }
        ShowGlares();
    }

    void ShowGlares()
    {
        foreach (Flare glare in glares.Values)
            (glare.Enabled, glare.Brightness) = (
                intensityValue > 0.01f,
                0.2f * intensityValue + 1.3f * intensityValue * intensityValue
            );
    }

    Flare AddGlare(Vector3 place)
    {
        Flare made = new GameObject(Glare, Object)
        {
            Layer = Object.Layer,
            LocalPosition = place,
            LocalEulerAngles = new Vector3(0, 180, 0),
        }.Add<Flare>();
        (made.Size, made.Colour, made.Enabled) = (0.5f, new Color(1, 0.07f, 0.03f), false);
        return made;
    }

    protected override void OnFrame()
    {
        if (!initialized)
            return;
        carController = drivetrain!.carController;
        float step = Clock.Delta / FadeTime;
        float reverse = Maths.MoveTowards(
            intensityValueR,
            drivetrain.Gearbox.gear == 0 ? 1 : 0,
            step
        );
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
        Write(vehicleInfo!.Materials.existingRevMats, new Color(reverse, reverse, reverse));
        // Brake lamps must be far brighter than tail lamps, which use the same material, so the brightness rises steeply.
        float red = 2.4f * MathF.Pow(brake, 1.7f);
        Write(vehicleInfo.Materials.existingBrakeMats, new Color(red, 0.06f * red, 0.04f * red));
        ShowGlares();
        if (glow == null)
            return;
        glow!.Enabled = brake + reverse > 0.01f;
        glow.Intensity =
            (0.5f * brake + 0.5f * reverse)
            * (LevelInfo.Current is { IsNight: true } ? 1 : GlowByDay);
        glow.Colour = Color.Lerp(
            new Color(0.40f, 0.055f, 0.035f),
            Color.White,
            reverse / MathF.Max(brake + reverse, 0.01f)
        );
    }

    static void Write(List<Material> lamps, Color color) =>
        VehicleMaterials.SetGroupEmission(lamps, "_EmissionColor", color);
}
