/*
 * Each frame reads the drivetrain's figures and turns the matching needles, after checking whether
 * the unit setting or the highest boost has changed and other gauges must be shown. Metric and
 * imperial gauges are separate objects, so RefreshEnabled switches between them and OnFrame feeds
 * only the set in use. The states of the lamps and the shift light are remembered, so LightUp
 * writes colours only when one of them changes. Without a Drivetrain in the parents, no needle
 * moves and no gauge is shown or hidden.
 */
namespace Vostrane.Game;

/// <summary>The instruments of a vehicle's cab, in the player's units, lit with the headlights.</summary>
public class GaugesManager : Component
{
    static readonly Color dark = Color.Black;

    Drivetrain? drivetrain;
    HeadlightController? hlc;

    [LevelValue]
    public Gauge? Tach;

    [LevelValue]
    public Gauge? Speedo;

    [LevelValue]
    public Gauge? WaterTemp;

    [LevelValue]
    public Gauge? WaterTempM;

    [LevelValue]
    public Gauge? Oil;

    [LevelValue]
    public Gauge? OilM;

    [LevelValue]
    public Gauge? Boost25;

    [LevelValue]
    public Gauge? Boost50;

    [LevelValue]
    public Gauge? BoostM;

    [LevelValue]
    public Gauge? Volts;
    bool metric;
    bool shiftLightOn;
    bool headlightsOn;

    static bool Imperial => SettingsDataManager.imperialUnits.Value;

    protected override void OnFirstFrame()
    {
        drivetrain = GetInParents<Drivetrain>(true);
        // Must be set before RefreshEnabled, which selects the gauges by it.
        metric = !Imperial;
        // Dark matches headlightsOn, which starts as false, so the first lit lamps count as a
        // change.
        SetAllLightColors(dark);
        RefreshEnabled();
    }

    void SetAllLightColors(Color col)
    {
        foreach (
            Gauge? gauge in (Gauge?[])
                [Tach, Speedo, Oil, OilM, Boost25, Boost50, BoostM, Volts, WaterTemp, WaterTempM]
        )
            if (gauge != null)
                gauge!.SetLightColor(col);
    }

    static void Show(Gauge? gauge, bool show)
    {
        if (gauge != null)
            gauge!.Object.Active = show;
    }

    /// <summary>
    /// The engine's highest boost pressure when the visible gauges were last selected. If it changes, they are selected
    /// again, because there are boost gauges with different scales.
    /// </summary>
    float shownBoost;

    void RefreshEnabled()
    {
        if (drivetrain == null)
            return;
        // Without this, OnFrame would see a difference and select the gauges again in every frame.
        shownBoost = drivetrain!.Readings.maxBoost;
        bool boosted =
            drivetrain!.Engine.myInduction != DefaultAttachmentData.ForcedInductionTypes.None;
        Show(WaterTempM, metric);
        Show(OilM, metric);
        Show(WaterTemp, !metric);
        Show(Oil, !metric);
        Show(BoostM, metric && boosted);
        // A highest boost of exactly 25 goes to Boost25, so the two are never shown together.
        Show(Boost50, !metric && boosted && drivetrain.Readings.maxBoost > 25);
        Show(Boost25, !metric && boosted && drivetrain.Readings.maxBoost <= 25);
    }

    protected override void OnFrame()
    {
        if (drivetrain is not { } d || d == null)
            return;
        // The two are opposites while the setting is unchanged, so equal values mean that the
        // units were switched.
        if (metric == Imperial)
        {
            metric = !Imperial;
            RefreshEnabled();
        }
        if (d.Readings.maxBoost != shownBoost)
            RefreshEnabled();
        Tach.Living()?.RotateNeedleByValue(d.Engine.rpm);
        // Metres a second become miles an hour in both unit systems: 20 gives 72 km/h, then about
        // 44.7.
        Speedo.Living()?.RotateNeedleByValue(d.speedometerSpeed * 3.6f / 1.61f);
        Volts.Living()?.RotateNeedleByValue(d.Readings.voltage);
        LightUp(d);
        if (metric)
        {
            WaterTempM.Living()?.RotateNeedleByValue(d.Readings.engineTemp);
            OilM.Living()?.RotateNeedleByValue(d.Readings.oilPressureBar);
            BoostM.Living()?.RotateNeedleByValue(d.Readings.boostBar);
            return;
        }
        WaterTemp.Living()?.RotateNeedleByValue(d.Readings.engineTempF);
        Oil.Living()?.RotateNeedleByValue(d.Readings.oilPressurePsi);
        Boost25.Living()?.RotateNeedleByValue(d.Readings.imperialBoostValue);
        Boost50.Living()?.RotateNeedleByValue(d.Readings.imperialBoostValue);
    }

    void LightUp(Drivetrain d)
    {
        // At exactly 0.96 neither branch runs, and the light stays as it is.
        if (d.Engine.rpmFactor > 0.96f && !shiftLightOn)
        {
            shiftLightOn = true;
            Tach.Living()?.SetShiftLightColor(new Color(1, 0.6f, 0));
        }
        else if (d.Engine.rpmFactor < 0.96f && shiftLightOn)
        {
            shiftLightOn = false;
            Tach.Living()?.SetShiftLightColor(dark);
        }
        // Looked up again in each frame until one is found; until then the lamps count as off.
        if (hlc == null)
            hlc = d.vehicleInfo.Living()?.hlc;
        bool lamps = hlc != null && hlc!.headlightsOn;
        if (lamps == headlightsOn)
            return;
        headlightsOn = lamps;
        SetAllLightColors(lamps ? hlc!.lightColor : dark);
    }
}
