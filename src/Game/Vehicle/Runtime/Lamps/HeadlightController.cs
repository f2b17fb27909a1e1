namespace Vostrane.Game;

/// <summary>Headlights, high beams and flashing lights of a vehicle.</summary>
public partial class HeadlightController : BaseComponent
{
    /// <summary>Of seventeen frames; odd ones leave the flashers as they are.</summary>
    const int FlashCycle = 17;

    static readonly Color off = Color.Black;
    static readonly Color amber = new(1, 0.92156863f, 0.015686275f);

    public VehicleInfo? vehicleInfo;
    public BrakeLights? brakeLights;
    public bool headlightsOn;
    public bool highBeamsOn;

    /// <summary>One lamp lights the road for all.</summary>
    public Light? myLight;
    public List<Flare> Flares = [];
    public Color lightColor = Color.White;

    /// <summary>The player drives it, and it is lit.</summary>
    public bool myCar;
    public int copLightbarFrames;
    bool flashersAreOff = true;
    bool inited;

    protected override void OnFirstFrame() => ToggleLights(false, false);

    public void Init()
    {
        if (inited)
            return;
        vehicleInfo = GetInParents<VehicleInfo>(true);
        brakeLights = GetInParents<BrakeLights>(true);
        myLight = GetInChildren<Light>(true);
        Flares = vehicleInfo!.Object.GetAllInChildren<Flare>(true);
        inited = true;
    }

    public void ToggleLights(bool state, bool fullLight)
    {
        Init();
        VehicleInfo vehicle = vehicleInfo!;
        int lamps = Math.Clamp(vehicle.amtHeadlights, 1, 4);
        headlightsOn = state &= vehicle.amtHeadlights > 0;
        highBeamsOn = fullLight;
        myCar =
            state && vehicle.startGame != null && vehicle.startGame!.selectedCar == vehicle.Object;
        VehicleInfo.SetGroupEmission(
            vehicle.existingHeadlightMats,
            "_EmissionColor",
            state ? lightColor : Color.Clear
        );
        foreach (Flare flare in Flares)
            if (flare != null)
                flare.Enabled = state;
        if (brakeLights != null)
            brakeLights!.headlightsOn = state;
        if (myLight == null)
            return;
        // Low beams reach half as far, and look down.
        myLight!.Range = (60 + 20 * lamps) * (fullLight ? 1 : 0.5f);
        myLight.Angle = 120 + 10 * lamps;
        myLight.Intensity =
            (2.5f - (vehicle.vehiclePreset?.dirtiness ?? 0)) * (fullLight ? 1 : 0.8f);
        myLight.Object.LocalEulerAngles = new Vector3(fullLight ? 4 : 14, 0, 0);
        myLight.Enabled = state;
    }

    /// <summary>Low beams, high beams, off.</summary>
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
        ToggleLights(headlightsOn, highBeamsOn);
        foreach (Flare flare in Flares)
            if (flare != null)
                flare.Colour = lCol;
        if (myLight != null)
            myLight!.Colour = lCol;
    }

    /// <summary>After parts came or went; lamps that were lit stay so.</summary>
    public void RefreshAttachmentLights() => ToggleLights(headlightsOn, highBeamsOn);

    protected override void OnFrame()
    {
        if (vehicleInfo is not { hasFlashers: true } vehicle)
            return;
        if (!headlightsOn)
        {
            if (!flashersAreOff)
                Flash(vehicle, off, off, off, off);
            (flashersAreOff, copLightbarFrames) = (true, 0);
            return;
        }
        flashersAreOff = false;
        if (copLightbarFrames % 4 == 0)
            Flash(vehicle, off, off, off, off);
        else if (copLightbarFrames is 2 or 6)
            Flash(vehicle, new Color(1, 0, 0), off, amber, off);
        else if (copLightbarFrames is 10 or 14)
            Flash(vehicle, off, new Color(0, 0, 1), off, amber);
        copLightbarFrames = (copLightbarFrames + 1) % FlashCycle;
    }

    static void Flash(VehicleInfo v, Color red, Color blue, Color amber2, Color amber1)
    {
        const string glow = "_EmissionColor";
        VehicleInfo.SetGroupEmission(v.existingRedLightMats, glow, red);
        VehicleInfo.SetGroupEmission(v.existingBlueLightMats, glow, blue);
        VehicleInfo.SetGroupEmission(v.existingAmber2LightMats, glow, amber2);
        VehicleInfo.SetGroupEmission(v.existingAmberLightMats, glow, amber1);
    }
}
