/*
 * Drives the dashboard while the player is at the wheel. OnFrame moves the needles and writes the
 * speed each frame, and hands on to ShowSlowGauges once in ten. The left and right dials get the
 * same values, so either side can be shown without being brought up to date first. InitTachos and
 * InitBoost choose the scales that the needles are then turned against.
 */
using System.Globalization;
using System.Text;

namespace Vostrane.Game;

public partial class ControlUIManager
{
    const float MilesPerKilometre = 0.62f;

    // Every gauge exists on both sides, and both are driven.
    public TachometerManager TachometerManagerL = null!;
    public TachometerManager TachometerManagerR = null!;
    public GameObject PitchNeedleL = null!;
    public GameObject PitchNeedleR = null!;
    public GameObject RollNeedleL = null!;
    public GameObject RollNeedleR = null!;
    public Text GearTextL = null!;
    public Text GearTextR = null!;
    public Text SpeedTextL = null!;
    public Text SpeedTextR = null!;
    public Text OdoTextL = null!;
    public Text OdoTextR = null!;

    static readonly StringBuilder _sb = new(32);
    string _cachedSpeedString = "";
    /// <summary>
    /// No ordinary speed equals this, so the first call of ShowSpeed writes the text even at a
    /// standstill.
    /// </summary>
    int _lastSpeedValue = -999;
    bool _lastSpeedImperial;

    static bool Imperial => SettingsDataManager.imperialUnits.Value;

    protected override void OnFrame()
    {
        SteerByWheel();
        ShowCountdown();
        // Wheel steering and the countdown come before this check, so they go on during a pause.
        // Everything after it relies on a vehicle being there.
        if (paused || !lateDone || !hasUm || um!.isMenu || Vehicle == null)
            return;
        float rpm = Drive is { } drive ? drive.rpm : 0;
        TachometerManagerL.RotateNeedle(rpm);
        TachometerManagerR.RotateNeedle(rpm);
        RotateBoost();
        ShowSpeed(PlayerVehicle.Speed, Imperial);
        Vector3 tilt = Vehicle!.Object.LocalEulerAngles;
        PitchNeedleL.LocalEulerAngles = PitchNeedleR.LocalEulerAngles = new Vector3(0, 0, -tilt.X);
        RollNeedleL.LocalEulerAngles = RollNeedleR.LocalEulerAngles = new Vector3(0, 0, tilt.Z);
        PollTouches();
        GasByMouse();
        SteerMovingPart();
        WorkWinch();
        // Only frames that pass the check above count: the slow gauges are written on the tenth,
        // the twentieth and so on.
        if (++frames < 10)
            return;
        frames = 0;
        ShowSlowGauges();
    }

    void ShowCountdown()
    {
        if (Countdown.Shown == shownCount)
            return;
        shownCount = Countdown.Shown;
        StartTimerText.Active = shownCount != null;
        StartTimerText.Get<Text>()!.Content = shownCount ?? "";
    }

    /// <summary>Writes the speed, given in km/h, when its whole number changes.</summary>
    internal void ShowSpeed(int kmh, bool imperial)
    {
        // The cast cuts off the fraction: 64 km/h times 0.62 is 39.68 and shows as 39 mph.
        int value = (int)(kmh * (imperial ? MilesPerKilometre : 1));
        // The unit is compared too, because a standing vehicle reads 0 in both and would otherwise
        // keep the old unit.
        if (value == _lastSpeedValue && imperial == _lastSpeedImperial)
            return;
        (_lastSpeedValue, _lastSpeedImperial) = (value, imperial);
        _sb.Clear();
        _sb.Append(value).Append("<br><size=20>");
        _sb.Append(TextManager.GetText(imperial ? "UnitMph" : "UnitKmh")).Append("</size>");
        _cachedSpeedString = _sb.ToString();
        SpeedTextL.Content = SpeedTextR.Content = _cachedSpeedString;
    }

    /// <summary>What changes slowly: damage, gear and distance.</summary>
    void ShowSlowGauges()
    {
        if (Vehicle!.carDamage is { componentHealthPercentages: { Length: > 0 } healths })
        {
            TachometerManagerL.RefreshDamageSprites(healths);
            TachometerManagerR.RefreshDamageSprites(healths);
        }
        GearTextL.Content = GearTextR.Content = PlayerVehicle.Gear;
        float way = Vehicle.vehiclePreset?.kilometrage ?? 0;
        // Pads to five whole digits: 482.63 becomes "00482.6". The invariant culture keeps the
        // decimal point in every language.
        OdoTextL.Content = OdoTextR.Content = (way * (Imperial ? MilesPerKilometre : 1)).ToString(
            "##00000.0",
            CultureInfo.InvariantCulture
        );
    }

    void InitTachos()
    {
        int most = (int)Drive!.maxRPM;
        TachometerManagerL.Init(most);
        TachometerManagerR.Init(most);
    }

    void InitBoost()
    {
        if (PlayerVehicle.Upgrader == null || Drive is not { } drive)
            return;
        bool boosted = drive.myInduction != DefaultAttachmentData.ForcedInductionTypes.None;
        // The face has to suit the value that RotateBoost picks: bar for metric, psi for imperial.
        // A change of units therefore needs this method again. A maxBoost of exactly 25 still fits
        // the smaller psi face.
        BoostGaugeManager.GaugeType face =
            !Imperial ? BoostGaugeManager.GaugeType.kPa
            : drive.maxBoost > 25 ? BoostGaugeManager.GaugeType.Psi50
            : BoostGaugeManager.GaugeType.Psi25;
        foreach (
            TachometerManager dial in (TachometerManager[])[TachometerManagerL, TachometerManagerR]
        )
        {
            dial.BoostGaugeManager.Object.Active = boosted;
            dial.BoostGaugeManager.Init(face);
        }
    }

    void RotateBoost()
    {
        if (Drive is not { } drive)
            return;
        float boost = Imperial ? drive.imperialBoostValue : drive.boostBar;
        TachometerManagerL.BoostGaugeManager.RotateNeedle(boost);
        TachometerManagerR.BoostGaugeManager.RotateNeedle(boost);
    }
}
