using System.Globalization;
using System.Text;

namespace Vostrane.Game;

/// <summary>Dials, speed, gear and distance. Each exists on both sides of the screen, and both are driven.</summary>
public sealed class Gauges(ControlUIManager hud)
{
    const float MilesPerKilometre = 0.62f;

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
    int _lastSpeedValue = -999;
    bool _lastSpeedImperial;

    internal static bool Imperial => SettingsDataManager.imperialUnits.Value;

    /// <summary>Writes the speed, given in km/h, when its whole number changes.</summary>
    internal void ShowSpeed(int kmh, bool imperial)
    {
        int value = (int)(kmh * (imperial ? MilesPerKilometre : 1));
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
    internal void ShowSlowGauges()
    {
        if (hud.Vehicle!.carDamage is { componentHealthPercentages: { Length: > 0 } healths })
        {
            TachometerManagerL.RefreshDamageSprites(healths);
            TachometerManagerR.RefreshDamageSprites(healths);
        }
        GearTextL.Content = GearTextR.Content = PlayerVehicle.Gear;
        float way = hud.Vehicle.vehiclePreset?.kilometrage ?? 0;
        OdoTextL.Content = OdoTextR.Content = (way * (Imperial ? MilesPerKilometre : 1)).ToString(
            "##00000.0",
            CultureInfo.InvariantCulture
        );
    }

    internal void InitTachos()
    {
        int most = (int)hud.Drive!.maxRPM;
        TachometerManagerL.Init(most);
        TachometerManagerR.Init(most);
    }

    internal void InitBoost()
    {
        if (PlayerVehicle.Upgrader == null || hud.Drive is not { } drive)
            return;
        bool boosted = drive.myInduction != DefaultAttachmentData.ForcedInductionTypes.None;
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

    internal void RotateBoost()
    {
        if (hud.Drive is not { } drive)
            return;
        float boost = Imperial ? drive.imperialBoostValue : drive.boostBar;
        TachometerManagerL.BoostGaugeManager.RotateNeedle(boost);
        TachometerManagerR.BoostGaugeManager.RotateNeedle(boost);
    }
}
