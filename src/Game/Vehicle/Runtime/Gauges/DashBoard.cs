/*
 * The physics step works out a speed in kilometres an hour and leaves a rounded copy in niceSpeed,
 * which the frame step hands to PlayerVehicle together with a gear text. Both do nothing until the
 * first frame has found a Drivetrain, and in the menu level none is looked for. Only the dashboard
 * whose vehicle is PlayerVehicle.Current writes there.
 */
namespace Vostrane.Game;

/// <summary>Passes the speed and gear of the player's own vehicle to the display on the screen.</summary>
public class DashBoard : Component
{
    /// <summary>
    /// The index is the number of gears above neutral, so entry 3 is H3 and the last index is 12.
    /// </summary>
    static readonly string[] H_Gears = ["H", .. Enumerable.Range(1, 12).Select(n => "H" + n)];
    static readonly string[] L_Gears = ["L", .. Enumerable.Range(1, 12).Select(n => "L" + n)];

    Drivetrain? drivetrain;

    /// <summary>Speed of the vehicle in kilometres an hour.</summary>
    public float speed;
    float oldSpeed;
    int niceSpeed;

    protected override void OnFirstFrame()
    {
        if (GameStateManager.loadedLevelNameS == "menu")
            return;
        drivetrain = Object.Parent.Living()?.Get<Drivetrain>();
    }

    protected override void OnPhysicsStep()
    {
        if (drivetrain is not { } d || d == null)
            return;
        // While AllOnGround is true the sign is dropped, so reversing at -5 m/s gives 18 km/h.
        float v = d.AllOnGround() ? MathF.Abs(d.signedVelo) : d.velo;
        oldSpeed = speed;
        speed = v * 3.6f;
        float shown = MathF.Round(oldSpeed + (speed - oldSpeed) * 0.0003f, MidpointRounding.ToEven);
        niceSpeed = float.IsFinite(shown) ? (int)shown : 0;
    }

    protected override void OnFrame()
    {
        if (drivetrain is not { vehicleInfo: { } vehicle } d || d == null)
            return;
        if (GameStateManager.isMenu || vehicle.aiCar || !vehicle.MyCarMp() || !vehicle.active)
            return;
        // Other vehicles in the level have their own dashboards, which must not change the player's display.
        if (PlayerVehicle.Current != vehicle)
            return;
        PlayerVehicle.Speed = niceSpeed;
        PlayerVehicle.Gear = GearText(d);
    }

    string GearText(Drivetrain d)
    {
        bool low = d.Gearbox.lowGearEngaged;
        // With neutral at 1, gear 0 gives -1 and so R, and gear 4 gives 3, which is H3 or L3 in a
        // manual gearbox.
        int forward = d.Gearbox.gear - d.Gearbox.neutral;
        if (forward < 0)
            return "R";
        bool selector =
            d.Gearbox.automatic
            && d.Gearbox.shiftingType == GarageManager.ShiftingType.RealisticAuto;
        if (forward == 0)
            return selector && d.Gearbox.autoGear == Gearbox.AutoGears.P ? "P" : "N";
        if (!d.Gearbox.automatic)
        {
            if (d.Gearbox.isCvt)
                return low ? "L" : "D";
            // Gears above 12 share the last text, because a larger index would throw.
            return (low ? L_Gears : H_Gears)[Math.Min(forward, 12)];
        }
        if (selector && d.Gearbox.autoGear == Gearbox.AutoGears.One)
            return low ? "L1" : "D1";
        if (selector && d.Gearbox.autoGear == Gearbox.AutoGears.Two)
            return low ? "L2" : "D2";
        return low ? "DL" : "D";
    }
}
