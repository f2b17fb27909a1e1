using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A line with the keys that help a driver who gets nowhere: on his side, before a wall, or with spinning wheels.</summary>
sealed class StuckHint
{
    /// <summary>Seconds without getting on before the hint shows.</summary>
    const float Patience = 3;

    /// <summary>Seconds that the hint stays once no wheel spins any more, and once the vehicle rolls.</summary>
    const float Reading = 12;
    const float Relief = 1;

    /// <summary>Metres that a vehicle has to drive to count as free: one that rocks to and fro in mud or a creek has speed, but gets nowhere.</summary>
    const float Rocking = 1.5f;

    /// <summary>Advice that fits on the line and is read at a glance, beside the key that puts the vehicle back.</summary>
    const int Most = 3;

    /// <summary>Metres a second by which a wheel that spins is faster than the ground.</summary>
    const float Spinning = 1.5f;

    /// <summary>The part of the pedal's way from which the driver wants to get on: in deep water or mud wheels may stand still.</summary>
    const float Pressed = 0.6f;

    /// <summary>Seconds that a vehicle lies on its side or roof before the hint shows; it may roll on by itself.</summary>
    const float Rolling = 1.2f;

    /// <summary>The least height of the vehicle's own "up" over the ground on which its wheels still carry it.</summary>
    const float Upright = 0.35f;

    /// <summary>Metres from the vehicle's middle to a wall before which only reversing helps.</summary>
    const float Reach = 4;

    enum Trouble
    {
        Tipped,
        Blocked,
        Spinning,
    }

    readonly Text line;
    float left;
    float stuck;

    /// <summary>The place from which the vehicle has got nowhere yet.</summary>
    Vector3 from;
    float tipped;
    Trouble trouble;

    /// <summary>The facts behind the present text, which is written only when they change.</summary>
    (Trouble Trouble, bool Backs, bool Locked, bool Low, bool Pad) written;

    public StuckHint(GameObject root)
    {
        // Below the arrow to the next checkpoint and above the vehicle: lower down there are pedals.
        line = root.AddText("", TextStyle.Strong).Wide(Room.Large);
        line.Area.Pin(0.5f, 0.32f, line.Area.Size.X);
        (line.Wrap, line.Across, line.StandsOut) = (true, Align.Centre, true);
        line.Object.Active = false;
    }

    /// <summary>Shows or hides the hint, each frame.</summary>
    public void Step(VehicleInfo vehicle, Drivetrain drive)
    {
        left -= Clock.Delta;
        tipped = vehicle.Object.Up.Y < Upright ? tipped + Clock.Delta : 0;
        if (tipped > Rolling)
            (trouble, left, stuck) = (Trouble.Tipped, Relief, 0);
        else if (Vector3.Distance(vehicle.Position, from) > Rocking)
            (from, stuck, left) = (vehicle.Position, 0, MathF.Min(left, Relief));
        else if (
            // The pedal itself: traction control takes the gas away where wheels would spin.
            PlayerVehicle.Driver
                is { brakesLocked: false, throttleInput: > Pressed }
            || Spins(drive)
        )
        {
            stuck += Clock.Delta;
            if (stuck > Patience)
            {
                left = Reading;
                trouble = IsBlocked(vehicle) ? Trouble.Blocked : Trouble.Spinning;
            }
        }
        bool shows = left > 0;
        var now = (
            trouble,
            drive.Gearbox.gear < drive.Gearbox.neutral,
            drive.Differentials.lockedDiffs,
            drive.Gearbox.lowGearEngaged,
            Input.PadWasLast
        );
        if (shows && (!line.Object.Active || now != written))
            Write(now, WinchOf(vehicle));
        if (shows != line.Object.Active)
            line.Object.Active = shows;
    }

    static bool Spins(Drivetrain drive)
    {
        foreach (Wheel wheel in drive.Differentials.poweredWheels)
            if (wheel.slipVelo > Spinning)
                return true;
        return false;
    }

    /// <summary>A stone, trunk or wall stands before the nose: no winch or lock gets a vehicle through that.</summary>
    static bool IsBlocked(VehicleInfo vehicle) =>
        Physics.RayCast(
            vehicle.Position + vehicle.Object.Up,
            vehicle.Object.Forward,
            Reach,
            GroundKinds.LayerMask,
            out Hit wall,
            vehicle.myBody
        )
        && wall.Normal.Y < 0.5f;

    static InputAction? WinchOf(VehicleInfo vehicle) =>
        vehicle.Ropes.GetWinch(false) != null ? Keys.Winch
        : vehicle.Ropes.GetWinch(true) != null ? Keys.WinchRear
        : null;

    /// <summary>Shows the hint as it is for a player who has tried nothing yet, for pictures of the screen.</summary>
    internal void ShowSample(bool shows)
    {
        Write((Trouble.Spinning, false, false, false, false), Keys.Winch);
        line.Object.Active = shows;
    }

    /// <param name="now">What is in use already.</param>
    /// <param name="winch">The key of the winch, if there is one.</param>
    void Write(
        (Trouble Trouble, bool Backs, bool Locked, bool Low, bool Pad) now,
        InputAction? winch
    )
    {
        written = now;
        List<string> helps = [T(now.Trouble == Trouble.Tipped ? "StuckTipped" : "Stuck")];
        if (now.Trouble != Trouble.Tipped && !now.Backs)
            Add(Keys.Brake, "StuckReverse");
        if (now.Trouble == Trouble.Spinning)
        {
            if (!now.Low)
                Add(Keys.Range, "StuckRange");
            if (winch is not null)
                Add(winch, "StuckWinch");
            if (!now.Locked && helps.Count <= Most)
                Add(Keys.Differentials, "StuckDiffs");
        }
        Add(Keys.Reset, "StuckReset");
        line.Content = string.Join("    ", helps);

        void Add(InputAction action, string id)
        {
            string key = now.Pad ? KeyGuide.PadOf(action) : KeyGuide.CapOf(action);
            // The reset has no button on a gamepad: it is found in the pause menu.
            if (now.Pad && action == Keys.Reset)
                key = KeyGuide.PadOf(Keys.Pause);
            if (key != "")
                helps.Add($"{key}:\u00a0{T(id).Replace(' ', '\u00a0')}");
        }
    }
}
