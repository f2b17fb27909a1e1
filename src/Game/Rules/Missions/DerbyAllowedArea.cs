namespace Vostrane.Game;

/// <summary>
/// Arena of a derby, active only while one is driven. Vehicles that leave it are put back inside, and keep their damage.
/// </summary>
public class DerbyAllowedArea : Component, ITriggerExit
{
    /// <summary>Seconds after the start during which rivals may still be driving into the arena.</summary>
    const float Patience = 10;

    /// <summary>
    /// Width in metres of the strip along the arena's edge that counts as outside, because the wall stands there. The player
    /// is told so after <see cref="Slip"/> seconds outside, and put back after <see cref="Longest"/>.
    /// </summary>
    const float BehindWall = 2;
    const float Slip = 0.5f;
    const float Longest = 4;

    /// <summary>Least distance in metres between the arena's edge and the middle of a vehicle that is put back.</summary>
    const float BesideWall = 7;

    /// <summary>Distance in metres inside the arena's edge at which the player is put back.</summary>
    const float FarInside = 12;

    /// <summary>Game time at which the player was last inside the arena.</summary>
    double lastInside;
    bool isWarned;

    /// <summary>
    /// Seconds after which a player who lies on his side or roof, or hangs on a wreck or wall, is put back on his wheels: a fight
    /// doesn't wait until he finds the key. Upright: height of the vehicle's
    /// "up" vector, 1 if it is upright and 0 on its side, below which the wheels don't carry it.
    /// </summary>
    const float Helpless = 2.5f;
    const float Upright = 0.35f;

    /// <summary>Speed in metres a second below which the player lies or hangs, and doesn't roll or fly any more.</summary>
    const float AtRest = 1.5f;

    /// <summary>Seconds for which the player has been helpless.</summary>
    float helpless;

    /// <summary>
    /// Seconds for which a player gives gas in vain, forwards or backwards, before he is freed from whoever holds him. He has got
    /// on if he is more than <see cref="Free"/> metres away from where that began.
    /// </summary>
    const float Wedged = 6;
    const float Free = 2.5f;

    float inVain;
    Vector3 heldAt;

    /// <summary>Game time at which the derby began.</summary>
    double startTime;

    /// <summary>The arena of the derby that is being driven; null outside derbies.</summary>
    internal static DerbyAllowedArea? Current { get; private set; }

    protected override void OnCreated() => Object.Active = false;

    protected override void OnEnabled()
    {
        Current = this;
        startTime = lastInside = Clock.Time;
        helpless = inVain = 0;
    }

    protected override void OnDisabled()
    {
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    /// <summary>Whether a vehicle that is put back on its wheels here stands inside the arena, clear of the wall.</summary>
    internal bool HasRoomAt(Vector3 place) =>
        Get<BoxCollider>() is not { } room
        || ((place - Position) with { Y = 0 }).Length() < room.Size.X / 2 - BesideWall;

    /// <summary>Puts a player who can't drive any more back on his wheels, near where he lies.</summary>
    void HelpUp(GameObject player, MobileCarController driver)
    {
        bool rests = player.Get<RigidBody>()!.Velocity.Length() < AtRest;
        bool wantsOn = MathF.Max(driver.throttleInput, driver.brakeInput) > 0.5f;
        helpless = rests && (IsOver() || Hangs()) ? helpless + Clock.Delta : 0;
        if (Vector3.Distance(player.Position, heldAt) > Free)
            (heldAt, inVain) = (player.Position, 0);
        else if (rests && wantsOn)
            inVain += Clock.Delta;
        if (driver.resetTimeout || helpless < Helpless && inVain < Wedged)
            return;
        helpless = inVain = 0;
        driver.ResetCar();

        bool IsOver() => player.Up.Y < Upright;

        // A vehicle hangs if most wheels are in the air while its driver gives gas in vain.
        bool Hangs() => wantsOn && driver.allWheels.Count(static wheel => wheel.onGroundDown) < 2;
    }

    protected override void OnFrame()
    {
        if (
            PlayerVehicle.Object is { } own
            && own.Get<MobileCarController>() is { waitToStart: false } hands
            && MissionController.Current is { restrictMissionStarts: true, hitPoints: >= 1 }
        )
            HelpUp(own, hands);
        if (
            PlayerVehicle.Object is not { } player
            || player.Get<MobileCarController>() is not { waitToStart: false } driver
            || Get<BoxCollider>() is not { } room
            || (player.Position - Position) with { Y = 0 } is var way
                && way.Length() < room.Size.X / 2 - BehindWall
        )
        {
            (lastInside, isWarned) = (Clock.Time, false);
            return;
        }
        if (!isWarned && Clock.Time - lastInside > Slip)
        {
            isWarned = true;
            Notices.Current?.TellInPassing(Labels.T("DerbyOutside"));
        }
        if (Clock.Time - lastInside < Longest)
            return;
        (lastInside, isWarned) = (Clock.Time, false);
        driver.ResetCar(Position + Maths.Normal(way) * (room.Size.X / 2 - FarInside));
        Notices.Current?.TellInPassing(Labels.T("DerbyPutBack"));
    }

    public void OnTriggerExit(Collider other)
    {
        if (
            Clock.Time - startTime < Patience
            || other.Body is not { } body
            || body.Get<VehicleInfo>() is not { aiCar: true }
            || IsInside(body.Position)
        )
            return;
        body.Object.Position = Position;
        body.Velocity = body.AngularVelocity = Vector3.Zero;
        Log.Info($"Ai car {body.Name} out of bounds");
    }

    /// <summary>
    /// Whether a vehicle at this position is inside the arena. This is checked when a vehicle leaves the trigger, because
    /// that is also reported when the vehicle switches off some of its colliders during a jump.
    /// </summary>
    bool IsInside(Vector3 place)
    {
        Vector3 from = Object.InverseTransformPoint(place);
        Vector3 half = Get<BoxCollider>() is { } room ? room.Size / 2 : Vector3.Zero;
        return MathF.Abs(from.X) < half.X && MathF.Abs(from.Z) < half.Z;
    }
}
