namespace Vostrane.Game;

/// <summary>Headlights, high beams and flashing lights of a vehicle.</summary>
public partial class HeadlightController : BaseComponent
{
    const string Glow = "_EmissionColor";

    /// <summary>
    /// Number of steps in the cycle of the flashing lights: two red flashes, then two blue ones, each followed by a pause.
    /// Each step lasts FlashTime seconds.
    /// </summary>
    const int FlashCycle = 8;
    const float FlashTime = 0.07f;

    static readonly Color off = Color.Black;
    static readonly Color red = new(1, 0, 0);
    static readonly Color blue = new(0, 0, 1);
    static readonly Color amber = new(1, 0.92156863f, 0.015686275f);

    VehicleInfo? vehicleInfo;
    public BrakeLights? brakeLights { get; private set; }
    public bool headlightsOn { get; private set; }
    public bool highBeamsOn { get; private set; }

    /// <summary>
    /// Sets whether the instruments show headlights and high beams as switched on, while a recorded drive is played. The
    /// lamps themselves don't change.
    /// </summary>
    public void Recall(bool headlights, bool highBeams) =>
        (headlightsOn, highBeamsOn) = (headlights, highBeams);

    /// <summary>High beam: one light for all its lamps.</summary>
    public Light? myLight { get; private set; }

    /// <summary>Low beam: it reaches a little more than half as far as the high beam, and looks down at the road.</summary>
    Light? dipped;
    List<Flare> Flares = [];
    public Color lightColor = Color.White;

    /// <summary>
    /// Whether this was the player's own vehicle when its headlights were last switched on; false while they are off.
    /// </summary>
    bool myCar;

    /// <summary>Current step of the flashing lights' cycle; -1 if none was shown yet.</summary>
    int flashStep = -1;
    bool turnedOffLightbar = true;
    bool inited;

    /// <summary>Light from the flashers around the vehicle.</summary>
    Light? warning;

    /// <summary>Name of the glare objects of the flashing lights, red and blue.</summary>
    public const string Flasher = "Flasher";

    /// <summary>Name of the glares of the two headlamps.</summary>
    public const string Headlamp = "Headlamp";
    List<Flare> flashers = [];

    /// <summary>Light cones that lit lamps show in the air at night.</summary>
    readonly List<LineRenderer> haze = [];

    protected override void OnFirstFrame() => ToggleLights(false, true);

    void Init()
    {
        if (inited)
            return;
        vehicleInfo = GetInParents<VehicleInfo>(true);
        brakeLights = GetInParents<BrakeLights>(true);
        myLight = GetInChildren<Light>(true);
        if (myLight != null)
            dipped = AddDipped(myLight);
        AddFlares();
        RefreshCopLightbar();
        inited = true;
    }

    void AddFlares() =>
        Flares = vehicleInfo!
            .Object.GetAllInChildren<Flare>(true)
            .FindAll(static flare => flare.Name is not (Flasher or BrakeLights.Glare));

    /// <summary>Finds the red and blue lamps of a rescue vehicle's light bar, if one is fitted.</summary>
    void RefreshCopLightbar() =>
        flashers = vehicleInfo!
            .Object.GetAllInChildren<Flare>(true)
            .FindAll(static flare => flare.Name == Flasher);

    /// <summary>Places the glares at the headlamps, once the vehicle's lamp materials are known.</summary>
    public void PlaceGlares()
    {
        Init();
        VehicleInfo vehicle = vehicleInfo!;
        foreach (Flare flare in Flares)
            if (
                flare != null
                && flare.Name == Headlamp
                && MathF.Sign(vehicle.Object.InverseTransformPoint(flare.Position).X) is var side
                && vehicle.Materials.MiddleOfLamps(
                    vehicle.Materials.existingHeadlightMats,
                    side,
                    true
                )
                    is { } lamp
            )
                // The glare is placed in front of the lamp's glass, which would hide it otherwise.
                flare.Object.Position = vehicle.Object.TransformPoint(lamp + 0.1f * Vector3.UnitZ);
    }

    public void ToggleLights(bool state, bool fullLight)
    {
        Init();
        VehicleInfo vehicle = vehicleInfo!;
        int lamps = Math.Clamp(vehicle.Materials.amtHeadlights, 1, 4);
        headlightsOn = state &= vehicle.Materials.amtHeadlights > 0;
        highBeamsOn = fullLight;
        myCar = state && PlayerVehicle.Object == vehicle.Object;
        VehicleMaterials.SetGroupEmission(
            vehicle.Materials.existingHeadlightMats,
            Glow,
            state ? lightColor * (fullLight ? 3 : 2.2f) : Color.Clear
        );
        foreach (Flare flare in Flares)
            if (flare != null)
                (flare.Enabled, flare.Brightness) = (state, fullLight ? 1.6f : 1);
        if (brakeLights != null)
            brakeLights!.headlightsOn = state;
        ShowHaze(state);
        if (myLight == null)
            return;
        myLight!.Range = 60 + 20 * lamps;
        myLight.Angle = 120 + 10 * lamps;
        myLight.Intensity = (7 - 2 * (vehicle.vehiclePreset?.dirtiness ?? 0)) * WholeLamps;
        myLight.Enabled = state && fullLight;
        dipped!.Range = 0.75f * myLight.Range;
        dipped.Angle = myLight.Angle;
        dipped.Intensity = 1.3f * myLight.Intensity;
        // With full light they stay on, or the first metres before the vehicle would be dark.
        dipped.Enabled = state && (!fullLight || myCar);
    }

    static Light AddDipped(Light full)
    {
        Light light = new GameObject("Dipped", full.Object.Parent)
        {
            Layer = full.Object.Layer,
            LocalPosition = full.Object.LocalPosition,
            LocalEulerAngles = new Vector3(5, 0, 0),
        }.Add<Light>();
        (light.Type, light.Enabled) = (full.Type, false);
        return light;
    }

    /// <summary>
    /// Brightness of the headlights after damage, 0.25 to 1. A quarter is left when all lamps are broken, so that players
    /// find their way home at night.
    /// </summary>
    float WholeLamps =>
        Flares.Count == 0
            ? 1
            : 0.25f
                + 0.75f
                    * Flares.Count(static flare => flare != null && flare.Object.Active)
                    / Flares.Count;

    /// <summary>Removes the glare of all lamps near a position, tail lamps included.</summary>
    public void BreakLamp(Vector3 place)
    {
        Init();
        foreach (Flare flare in vehicleInfo!.Object.GetAllInChildren<Flare>())
            if (Vector3.Distance(flare.Position, place) < 0.5f)
                flare.Object.Active = false;
        ToggleLights(headlightsOn, highBeamsOn);
    }

    public void MendLamps()
    {
        Init();
        foreach (Flare flare in vehicleInfo!.Object.GetAllInChildren<Flare>(true))
            flare.Object.Active = true;
        ToggleLights(headlightsOn, highBeamsOn);
    }

    void ShowHaze(bool state)
    {
        state &= LevelInfo.Current is { IsNight: true };
        if (state && haze.Count == 0)
            foreach (Flare flare in Flares)
                if (flare != null && flare.Name == Headlamp)
                    haze.Add(LampHaze.Add(flare.Object));
        foreach (LineRenderer beam in haze)
            if (beam != null)
                beam.Enabled = state;
    }

    /// <summary>Switches between low beams, high beams and off.</summary>
    public void CycleHeadLights()
    {
        if (!headlightsOn)
            ToggleLights(true, false);
        else
            ToggleLights(!highBeamsOn, !highBeamsOn);
    }

    public void SetColor(Color lCol)
    {
        Init();
        lightColor = lCol;
        ToggleLights(headlightsOn, true);
        foreach (Flare flare in Flares)
            if (flare != null)
                flare.Colour = lCol;
        if (myLight != null)
            myLight!.Colour = dipped!.Colour = lCol;
    }

    /// <summary>Finds the lamps again after parts were added or removed. New lamps start switched off.</summary>
    public void RefreshAttachmentLights()
    {
        Log.Detail($"Refreshing lights");
        Init();
        AddFlares();
        RefreshCopLightbar();
        ToggleLights(false, true);
    }

    protected override void OnFrame()
    {
        if (headlightsOn && myCar)
            HideFromDriver();
        if (headlightsOn)
            foreach (LineRenderer beam in haze)
                if (beam != null)
                    LampHaze.Show(beam, highBeamsOn, lightColor);
        // Nothing to do for a vehicle without flashing lights. But if a part with such lights was just removed, they are
        // still on and have to be switched off below first.
        if (vehicleInfo is not { } vehicle || turnedOffLightbar && !vehicle.Materials.hasFlashers)
            return;
        if (!headlightsOn || !vehicle.Materials.hasFlashers)
        {
            if (!turnedOffLightbar)
            {
                Flash(vehicle, off, off, off, off);
                warning!.Enabled = false;
            }
            (turnedOffLightbar, flashStep) = (true, -1);
            return;
        }
        turnedOffLightbar = false;
        int step = (int)(Clock.Time / FlashTime % FlashCycle);
        if (step == flashStep)
            return;
        flashStep = step;
        if (step % 2 == 1)
            Flash(vehicle, off, off, off, off);
        else if (step < FlashCycle / 2)
            Flash(vehicle, red, off, amber, off);
        else
            Flash(vehicle, off, blue, off, amber);
    }

    /// <summary>Hides the glare of the vehicle's own lamps from a driver in the cab.</summary>
    void HideFromDriver()
    {
        bool seen = PlayerVehicle.Views is not { IsInCab: true };
        foreach (Flare flare in Flares)
            if (flare != null && flare.Enabled != seen)
                flare.Enabled = seen;
    }

    void Flash(VehicleInfo v, Color reds, Color blues, Color amber2, Color amber1)
    {
        VehicleMaterials.SetGroupEmission(v.Materials.existingRedLightMats, Glow, reds);
        VehicleMaterials.SetGroupEmission(v.Materials.existingBlueLightMats, Glow, blues);
        VehicleMaterials.SetGroupEmission(v.Materials.existingAmber2LightMats, Glow, amber2);
        VehicleMaterials.SetGroupEmission(v.Materials.existingAmberLightMats, Glow, amber1);
        foreach (Flare flare in flashers)
            if (flare != null)
                flare.Enabled = (flare.Colour.R > flare.Colour.B ? reds : blues) != off;
        if (warning == null)
            warning = AddWarning(v);
        Color shown =
            v.Materials.existingRedLightMats.Count > 0 && reds != off ? reds
            : v.Materials.existingBlueLightMats.Count > 0 && blues != off ? blues
            : v.Materials.existingAmberLightMats.Count + v.Materials.existingAmber2LightMats.Count
                > 0
            && (amber1 != off || amber2 != off)
                ? amber
            : off;
        // Between two flashes, the light on the surroundings keeps its last colour: otherwise the whole scene would flicker.
        if (shown != off)
            (warning!.Enabled, warning.Colour) = (true, shown);
    }

    Light AddWarning(VehicleInfo vehicle)
    {
        GameObject holder = new("Warning", Object) { Layer = Object.Layer };
        holder.LocalPosition = new Vector3(0, vehicle.vCom.dimensions.Y + 0.4f, 0);
        Light light = holder.Add<Light>();
        (light.Range, light.Intensity, light.Enabled) = (15, 0.22f, false);
        return light;
    }
}
