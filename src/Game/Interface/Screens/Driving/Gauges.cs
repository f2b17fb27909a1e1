/*
 * Copies the state of the player's vehicle to two dashboards, one at each edge of the screen. Both
 * are written together even while one is hidden, so switching sides needs no refresh. ShowFast
 * turns the needles, tilts the dashboards and passes the speed on to ShowSpeed; ShowSlowGauges
 * handles damage, gear and distance. InitTachos and InitBoost give the dials their range and face
 * from the current engine.
 */
using System.Globalization;
using System.Text;
using static Vostrane.Game.ControlUIManager;

namespace Vostrane.Game;

/// <summary>Dials, speed, gear and distance. Each gauge exists at both edges of the screen, and both copies are updated.</summary>
sealed class Gauges(GameObject root)
{
    const float MilesPerKilometre = 0.62f;

    public Dashboard Right { get; } = new(root, new Edge(true));
    public Dashboard Left { get; } = new(root, new Edge(false));

    static readonly StringBuilder _sb = new(32);
    string _cachedSpeedString = "";
    /// <summary>
    /// Starts at a value no real speed has, so that the first call writes the text even when the
    /// vehicle stands still.
    /// </summary>
    int _lastSpeedValue = -999;
    bool _lastSpeedImperial;

    internal static bool Imperial => SettingsDataManager.imperialUnits.Value;

    /// <summary>Shows the gauges at the right or left edge, and hides those at the other.</summary>
    public void ShowSide(bool isRight) =>
        (Right.Object.Active, Left.Object.Active) = (isRight, !isRight);

    /// <summary>Shows or hides the gauges on both sides.</summary>
    public void ShowAll(bool show) => Right.Object.Active = Left.Object.Active = show;

    public void Raise(float by)
    {
        Right.Raise(by);
        Left.Raise(by);
    }

    /// <summary>Updates the gauges that change quickly; called in each frame.</summary>
    public void ShowFast(VehicleInfo vehicle)
    {
        // Without a drive the needles go to 0 instead of keeping their last reading.
        float rpm = Drive is { } drive ? drive.Engine.rpm : 0;
        Left.Tachometer.RotateNeedle(rpm);
        Right.Tachometer.RotateNeedle(rpm);
        RotateBoost();
        ShowSpeed(PlayerVehicle.Speed, Imperial);
        Vector3 tilt = vehicle.Object.LocalEulerAngles;
        Left.Tilt(tilt);
        Right.Tilt(tilt);
    }

    /// <summary>Writes the speed, given in km/h, when its whole number changes.</summary>
    internal void ShowSpeed(int kmh, bool imperial)
    {
        // The cast drops the fraction: 99 km/h gives 61.38 and shows as 61 mph.
        int value = (int)(kmh * (imperial ? MilesPerKilometre : 1));
        // The unit is compared too, because 0 is the same number in both and the label would
        // otherwise stay the old one.
        if (value == _lastSpeedValue && imperial == _lastSpeedImperial)
            return;
        (_lastSpeedValue, _lastSpeedImperial) = (value, imperial);
        _sb.Clear();
        _sb.Append(value).Append("<br><size=20>");
        _sb.Append(TextManager.GetText(imperial ? "UnitMph" : "UnitKmh")).Append("</size>");
        _cachedSpeedString = _sb.ToString();
        Left.Speed.Content = Right.Speed.Content = _cachedSpeedString;
    }

    /// <summary>Updates the gauges that change slowly: damage, gear and distance.</summary>
    internal void ShowSlowGauges(VehicleInfo vehicle)
    {
        if (vehicle.carDamage is { componentHealthPercentages: { Length: > 0 } healths })
        {
            Left.Tachometer.RefreshDamageSprites(healths);
            Right.Tachometer.RefreshDamageSprites(healths);
        }
        Left.Gear.Content = Right.Gear.Content = PlayerVehicle.Gear;
        // Without a preset the distance counts as 0 and shows as 00000.0; 1000 km shows as 00620.0
        // in miles.
        float way = vehicle.vehiclePreset?.kilometrage ?? 0;
        Left.Odometer.Content = Right.Odometer.Content = (
            way * (Imperial ? MilesPerKilometre : 1)
        ).ToString("##00000.0", CultureInfo.InvariantCulture);
    }

    internal void InitTachos()
    {
        // Needs a drive and throws without one, whereas InitBoost then returns quietly.
        int most = (int)Drive!.Engine.maxRPM;
        Left.Tachometer.Init(most);
        Right.Tachometer.Init(most);
    }

    internal void InitBoost()
    {
        if (PlayerVehicle.Upgrader == null || Drive is not { } drive)
            return;
        bool boosted = drive.Engine.myInduction != DefaultAttachmentData.ForcedInductionTypes.None;
        // In imperial units a maximum boost of exactly 25 still gets the Psi25 face; only more
        // takes Psi50.
        BoostGaugeManager.GaugeType face =
            !Imperial ? BoostGaugeManager.GaugeType.kPa
            : drive.Readings.maxBoost > 25 ? BoostGaugeManager.GaugeType.Psi50
            : BoostGaugeManager.GaugeType.Psi25;
        foreach (Dashboard side in (Dashboard[])[Left, Right])
        {
            side.Tachometer.BoostGaugeManager.Object.Active = boosted;
            side.Tachometer.BoostGaugeManager.Init(face);
        }
    }

    void RotateBoost()
    {
        if (Drive is not { } drive)
            return;
        // The reading must suit the face set in InitBoost, so a change of units calls for
        // InitBoost again.
        float boost = Imperial ? drive.Readings.imperialBoostValue : drive.Readings.boostBar;
        Left.Tachometer.BoostGaugeManager.RotateNeedle(boost);
        Right.Tachometer.BoostGaugeManager.RotateNeedle(boost);
    }
}
