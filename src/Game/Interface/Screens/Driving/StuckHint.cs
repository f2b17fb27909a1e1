using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// A hint for a driver who is stuck: on the vehicle's side, in deep water, in front of a wall, or with spinning wheels. It
/// names one key that helps and, if he uses that in vain, the next one. So he learns low range and winch where he needs them.
/// </summary>
sealed class StuckHint
{
    /// <summary>
    /// Seconds without progress before the hint is shown. In front of a wall and on top of one it is clear sooner that more gas
    /// won't help, and under water at once.
    /// </summary>
    const float Patience = 4;
    const float AtWalls = 2;
    const float UnderWater = 0.3f;

    /// <summary>Seconds after which the hint disappears when the vehicle rolls again.</summary>
    const float Relief = 1;

    /// <summary>
    /// Distance in metres that a vehicle has to drive to count as free. If it rocks to and fro in mud or a creek, it has
    /// speed but is still stuck.
    /// </summary>
    const float Rocking = 1.5f;

    /// <summary>A wheel spins if it is faster than the ground by this speed, in metres a second.</summary>
    const float Spinning = 1.5f;

    /// <summary>
    /// In deep snow or mud a vehicle may creep on for a long time. Low range helps there, too: the hint is shown once the wheels
    /// have spun for <c>Creeping</c> seconds below <c>Walking</c> metres a second. <c>crept</c> counts them. On a slope that is too
    /// steep for high range, wheels may stand still, and the vehicle rolls back and tries again.
    /// </summary>
    const float Creeping = 2.5f;
    const float Walking = 2;
    float crept;

    /// <summary>Metres that a slope rises for each metre of its length from which on a vehicle may need low range to climb it.</summary>
    const float Steep = 0.12f;

    /// <summary>The vehicle that the player drives, and whether he has pressed its throttle yet. In a new one he isn't stuck before.</summary>
    VehicleInfo? driven;
    bool hasTried;

    /// <summary>
    /// How far the throttle has to be pressed (0 to 1) to show that the driver wants to go on: in deep water or mud, the
    /// wheels may stand still.
    /// </summary>
    const float Pressed = 0.6f;

    /// <summary>
    /// Seconds that a vehicle has to lie on its side or roof before the hint is shown, as it may still roll on by itself.
    /// </summary>
    const float Rolling = 1.2f;

    /// <summary>
    /// The least upright position in which the wheels still carry the vehicle. It is measured by the height of the vehicle's
    /// "up" vector: 1 is upright, 0 on its side, -1 on its roof.
    /// </summary>
    const float Upright = 0.35f;

    /// <summary>
    /// Distance in metres from the vehicle's middle within which a wall counts as an obstacle, so that only reversing helps.
    /// </summary>
    const float Reach = 4;

    /// <summary>
    /// Distance in metres from the vehicle's middle sideways to each headlamp. A tree trunk in front of a headlamp also
    /// blocks the way.
    /// </summary>
    const float Lamps = 0.6f;

    /// <summary>Height in metres at which low things block the way, such as bales of straw that the vehicle itself hides.</summary>
    const float Bales = 0.5f;

    enum Trouble
    {
        Tipped,
        Drowned,
        Hanging,
        Blocked,
        Spinning,
    }

    readonly Text line;
    readonly GameObject putBack;

    /// <summary>The dark box behind the text, which couldn't be read in front of sand or snow.</summary>
    readonly GameObject ground;
    float left;
    float stuck;

    /// <summary>The place where the vehicle last moved freely. It counts as stuck while it stays near it.</summary>
    Vector3 from;
    float tipped;
    Trouble trouble;

    /// <summary>The facts on which the present text is based; it is written anew only when they change.</summary>
    (Trouble Trouble, bool Backs, bool Locked, bool Low, string Device) written;

    /// <summary>Whether the hint is shown.</summary>
    public bool IsShown => ground.Active;

    /// <summary>
    /// Whether the vehicle doesn't get on, so that the switches that help should be there: also before the hint, and until the
    /// vehicle is free, whatever its driver tries or doesn't try.
    /// </summary>
    public bool IsHeldUp => ground.Active || heldAt is not null;
    const float Held = 1;

    /// <summary>
    /// The place where the vehicle got stuck; null if it is free. In a hollow it may roll to and fro by some metres: it is free
    /// only <see cref="Away"/> metres from there.
    /// </summary>
    Vector3? heldAt;
    const float Away = 8;

    /// <summary>Whether the hint tells what helps a truck whose engine is under water.</summary>
    public bool IsUnderWater => ground.Active && trouble == Trouble.Drowned;

    public StuckHint(GameObject root)
    {
        // The hint is placed below the info line and above the vehicle; farther down it would cover the pedals.
        Column column = root.AddColumn("Stuck");
        (column.Padding, column.Across) = (new Vector2(24, 10), Align.Centre);
        ground = column.Object;
        ground.Add<Box>().Surface = Surface.Shade;
        ground.Get<RectArea>()!.Pin(0.5f, 0.36f);
        line = ground.AddText("", TextStyle.Strong).Wide(Room.Large);
        (line.Wrap, line.Across) = (true, Align.Centre);
        putBack = ground.AddPutBack(T("StuckReset")).Object;
        ground.Active = false;
    }

    /// <summary>Hides the hint because the vehicle was just put back: the player knows the key, and stands free.</summary>
    public void Forget()
    {
        Rest();
        heldAt = null;
    }

    /// <summary>Hides the hint while another one tells the player what helps.</summary>
    public void Rest() => left = stuck = tipped = crept = 0;

    /// <summary>Shows or hides the hint; called in each frame.</summary>
    public void Step(VehicleInfo vehicle, Drivetrain drive)
    {
        if (vehicle != driven)
        {
            Forget();
            (driven, hasTried) = (vehicle, false);
        }
        bool wantsOn = PlayerVehicle.Driver is { brakesLocked: false, throttleInput: > Pressed };
        hasTried |= wantsOn;
        left -= Clock.Delta;
        tipped = vehicle.Object.Up.Y < Upright ? tipped + Clock.Delta : 0;
        if (stuck > Held)
            heldAt = vehicle.Position;
        if (heldAt is { } place && Vector3.Distance(vehicle.Position, place) > Away)
            heldAt = null;
        if (PlayerVehicle.Driver is { waitToStart: true })
            // Before the start, players already press the throttle while the vehicle is held. That doesn't count as being
            // stuck, and a hint from before the start is out of date.
            Forget();
        else if (tipped > Rolling)
            (trouble, left, stuck) = (Trouble.Tipped, Relief, 0);
        // Whoever swims is slow, but gets on.
        else if (drive.floating || Vector3.Distance(vehicle.Position, from) > Rocking)
            (from, stuck, left) = (vehicle.Position, 0, MathF.Min(left, Relief));
        else if (
            // Checks how far the player presses the pedal, not the engine's throttle, which traction control reduces when
            // wheels spin.
            wantsOn
            || drive.Engine.IsUnderWater
            || hasTried && Spins(drive)
            // The hint stays for a player who has given up.
            || heldAt is { } hollow
                && Vector3.Distance(vehicle.Position, hollow) < Rocking
                && PlayerVehicle.Driver is { brakesLocked: false }
        )
        {
            stuck += Clock.Delta;
            Trouble found =
                drive.Engine.IsUnderWater ? Trouble.Drowned
                : stuck < AtWalls ? Trouble.Spinning
                : Hangs(drive) ? Trouble.Hanging
                : IsBlocked(vehicle) ? Trouble.Blocked
                : Trouble.Spinning;
            if (
                stuck
                > found switch
                {
                    Trouble.Drowned => UnderWater,
                    Trouble.Spinning => Patience,
                    _ => AtWalls,
                }
            )
                (left, trouble) = (Relief, found);
        }
        bool creeps =
            !drive.Gearbox.lowGearEngaged
            && !drive.floating
            && drive.body!.Velocity.Length() < Walking
            && (hasTried && Spins(drive) || wantsOn && vehicle.Object.Forward.Y > Steep);
        crept = Math.Clamp(crept + (creeps ? 1 : -1) * Clock.Delta, 0, Creeping + Relief);
        if (crept > Creeping && left <= 0)
            (left, trouble) = (Relief, Trouble.Spinning);
        var now = (
            trouble,
            drive.Gearbox.gear < drive.Gearbox.neutral,
            drive.Differentials.lockedDiffs,
            drive.Gearbox.lowGearEngaged,
            KeyGuide.NameOf(Keys.Brake)
        );
        // The driver has taken the advice: see whether it helps before he gets another.
        if (ground.Active && (now with { Item5 = written.Device }) != written)
            left = stuck = crept = 0;
        // While a winch pulls, its own hint says what helps.
        bool shows =
            left > 0 && !Array.Exists(vehicle.Ropes.Winches, static winch => winch.hasWinchTarget);
        if (shows && (!ground.Active || now != written))
            // In a race, the way back on the road costs less than a winch.
            Write(
                now,
                MissionController.Current.Living()?.activatedMission is { Kind.IsRace: true }
                    ? null
                    : WinchOf(vehicle)
            );
        if (shows != ground.Active)
            ground.Active = shows;
    }

    static bool Spins(Drivetrain drive)
    {
        foreach (Wheel wheel in drive.Differentials.poweredWheels)
            if (wheel.slipVelo > Spinning)
                return true;
        return false;
    }

    /// <summary>Whether most wheels are in the air, as on top of a wall: neither low range nor locked differentials help then.</summary>
    static bool Hangs(Drivetrain drive)
    {
        int standing = 0;
        foreach (Wheel wheel in drive.axles!.allWheels)
            standing += wheel.onGroundDown ? 1 : -1;
        return standing < 0;
    }

    /// <summary>
    /// Whether a stone, trunk or wall is right in front of the vehicle. Neither a winch nor locked differentials help then.
    /// </summary>
    static bool IsBlocked(VehicleInfo vehicle)
    {
        foreach (float height in (ReadOnlySpan<float>)[1, Bales])
        foreach (float aside in (ReadOnlySpan<float>)[0, -Lamps, Lamps])
            if (
                Physics.RayCast(
                    vehicle.Position + height * vehicle.Object.Up + aside * vehicle.Object.Right,
                    vehicle.Object.Forward,
                    Reach,
                    GroundKinds.LayerMask | 1u << Layers.Trees,
                    out Hit wall,
                    vehicle.myBody
                )
                && wall.Normal.Y < 0.5f
            )
                return true;
        return false;
    }

    /// <summary>The key of a winch that can pull the vehicle out here; null if none finds something to hook on to.</summary>
    static InputAction? WinchOf(VehicleInfo vehicle) =>
        WinchAim.CanHook(vehicle, false) ? Keys.Winch
        : WinchAim.CanHook(vehicle, true) ? Keys.WinchRear
        : null;

    /// <summary>Shows the hint for a player who has tried nothing yet, for screenshots.</summary>
    internal void ShowSample(bool shows)
    {
        Write((Trouble.Spinning, false, false, true, ""), Keys.Winch);
        ground.Active = shows;
    }

    /// <summary>Writes the hint's text: what the driver can do to get his vehicle free.</summary>
    /// <param name="now">
    /// The driver's trouble, the aids that he uses already (reverse gear, locked differentials, low range), and the name of
    /// his brake's key or button, which tells the device that he uses.
    /// </param>
    /// <param name="winch">The key of a winch that finds something to hook on to; null if there is none.</param>
    void Write(
        (Trouble Trouble, bool Backs, bool Locked, bool Low, string Device) now,
        InputAction? winch
    )
    {
        written = now;
        List<string> helps =
        [
            T(
                now.Trouble switch
                {
                    Trouble.Tipped => "StuckTipped",
                    Trouble.Drowned => "StuckDrowned",
                    _ => "Stuck",
                }
            ),
        ];
        if (now.Trouble == Trouble.Blocked)
            Add(Keys.Brake, "StuckReverse");
        else if (now.Trouble == Trouble.Spinning && !now.Low)
            Add(Keys.Range, "StuckRange");
        else if (now.Trouble is not (Trouble.Tipped or Trouble.Hanging) && winch is not null)
            Add(winch, "StuckWinch");
        else if (now.Trouble == Trouble.Spinning && !now.Locked)
            Add(Keys.Differentials, "StuckDiffs");
        else if (now.Trouble == Trouble.Spinning && !now.Backs)
            Add(Keys.Brake, "StuckReverse");
        putBack.Active = KeyGuide.IsForMouse;
        if (!KeyGuide.IsForMouse)
            Add(Keys.Reset, "StuckReset");
        line.Content = string.Join("    ", helps);

        void Add(InputAction action, string id)
        {
            string key = KeyGuide.NameOf(action);
            if (key == "")
                return;
            // Each order stays on one line, with its key. A key that is written as a picture has spaces in its markup.
            string order = $"{(key.Contains('<') ? "" : key)}: {T(id)}".Replace(' ', '\u00a0');
            helps.Add(key.Contains('<') ? key + order : order);
        }
    }
}
