namespace Vostrane.Game;

/// <summary>Access to the player's vehicle: the one that he drives in a level, or looks at in the menu.</summary>
public static class PlayerVehicle
{
    static VehicleInfo? current;

    /// <summary>The player's vehicle; null while there is none.</summary>
    public static VehicleInfo? Current => current.Living();

    /// <summary>Whether the player's vehicle is a monster truck, which has several times the power of any other.</summary>
    public static bool IsMonsterTruck =>
        Current
            is { vehiclePreset.modelId: (int)DefaultAttachmentData.ReadableVehicleNames.LilTimmy };

    public static GameObject? Object => current == null ? null : current!.Object;

    /// <summary>
    /// Component through which the player drives his vehicle: it moves the vehicle's pedals and steering wheel as he wants.
    /// </summary>
    public static MobileCarController? Driver =>
        current == null ? null : current!.Get<MobileCarController>();

    /// <summary>Component that assembles the player's vehicle from its build.</summary>
    public static CarUpgrader? Upgrader => current == null ? null : current!.Get<CarUpgrader>();

    /// <summary>
    /// The levers, switches and buttons that the player sees on the screen while driving; null while they don't exist.
    /// </summary>
    public static IDrivingControls? Controls { get; set; }

    /// <summary>Camera that follows the player's vehicle; null in menus.</summary>
    public static IVehicleViews? Views { get; set; }

    /// <summary>The player's nitrous bottles; null if he has none, or if his account isn't available.</summary>
    public static INitrousBottles? Nitrous { get; set; }

    /// <summary>Missions of the level; null where there are none.</summary>
    public static IRun? Run { get; set; }

    /// <summary>Speed in km/h, as the vehicle's dashboard shows it.</summary>
    public static int Speed { get; internal set; }

    /// <summary>Gear, as the vehicle's dashboard names it.</summary>
    public static string Gear { get; internal set; } = "";

    /// <summary>True while the camera is inside the cab; the windows are shown clean then.</summary>
    public static bool IsSeenFromInside { get; set; }

    /// <summary>
    /// Object that marks where the player's vehicle starts: the level's own start, or in multiplayer the one that belongs to
    /// his place in the room.
    /// </summary>
    public static GameObject? StartPlace
    {
        get => field.Living();
        internal set;
    }

    /// <summary>True once the vehicle is fully built and stands still on its wheels.</summary>
    public static bool IsReady =>
        Current is { spawning: false } vehicle
        && vehicle.Get<Drivetrain>() is { initialized: true }
        && vehicle.Get<CarDynamics>()!.EveryWheelOnGround()
        && vehicle.Get<RigidBody>()!.Velocity.LengthSquared() < 0.0025f;

    /// <summary>
    /// Switches the driving aid on or off that gives the player's vehicle more side grip and keeps it from spinning.
    /// </summary>
    public static void SetArcader(bool state)
    {
        if (current == null)
            return;
        Arcader help = current!.Object.GetOrAdd<Arcader>();
        help.Switch(state);
        if (!state)
            help.ResetParameters();
    }

    /// <summary>
    /// Changes the shifting mode of the player's build; the gearbox follows at once. False if there is no vehicle.
    /// </summary>
    public static bool ChooseShifting(GarageManager.ShiftingType type)
    {
        if (Current is not { vehiclePreset: { } build } || Driver is not { } driver)
            return false;
        build.ShiftBy(type);
        driver.LoadShiftingType();
        return true;
    }

    /// <summary>
    /// Called when a level is entered, in which the player has no vehicle yet. <c>startPlace</c> marks the position to which
    /// his vehicle can return.
    /// </summary>
    internal static void EnterLevel(GameObject startPlace)
    {
        (StartPlace, IsSeenFromInside) = (startPlace, false);
        Select(null);
    }

    /// <summary>Raised while driving, with the kilometres driven since the last time.</summary>
    public static event Action<float>? Drove;

    /// <summary>Raised when the player's vehicle damages a rival, with the hit points that the rival has lost.</summary>
    public static event Action<float>? Hurt;

    /// <summary>Raised after a return to the start, with the metres that the vehicle was moved.</summary>
    public static event Action<float>? Restarted;

    /// <summary>Raised after the vehicle was put back on its wheels, with the metres that it was moved.</summary>
    public static event Action<float>? PutBack;

    /// <summary>
    /// Raised when the vehicle gets dirtier, with the dirt that it has just picked up and how dirty it is now. Both are on the
    /// scale of <see cref="VehiclePreset.dirtiness"/>, from 0 to 1.
    /// </summary>
    public static event Action<float, float>? GotDirtier;

    internal static void TellWay(float kilometres) => Drove?.Invoke(kilometres);

    internal static void TellHit(float damage) => Hurt?.Invoke(damage);

    internal static void TellRestart(float metres) => Restarted?.Invoke(metres);

    internal static void TellPutBack(float metres) => PutBack?.Invoke(metres);

    internal static void TellDirt(float more, float now) => GotDirtier?.Invoke(more, now);

    public static void Select(GameObject? vehicle)
    {
        current = vehicle == null ? null : vehicle!.Get<VehicleInfo>();
        (Speed, Gear) = (0, "");
    }
}
