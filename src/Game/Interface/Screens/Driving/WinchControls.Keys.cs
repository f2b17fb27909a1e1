namespace Vostrane.Game;

/// <summary>This part handles the keys and gamepad buttons that operate the winches.</summary>
sealed partial class WinchControls
{
    readonly WinchAim WinchAim;

    /// <summary>Whether a winch is aimed or hooked on, so that the gamepad's directional pad controls it.</summary>
    public bool WorksWinch => winching || winchingRear;

    /// <summary>
    /// True if pressing the gamepad's left stick aims the winch. On vehicles with movable parts it opens their sliders,
    /// unless the right shoulder button is held.
    /// </summary>
    internal bool PadMeansWinch => !hud.PartSliders.HasParts || Input.Held(PadButton.RightShoulder);

    internal void WorkWinch()
    {
        if (Engine.Interface.TakesKeys || Input.IsTyping)
            return;
        if (Keys.Restart.Pressed)
            ui.RunOutcome.AskForRestart();
        // On a vehicle with two winches, a short press works the front one and a long press the rear one.
        bool hasBoth = hasWinch && hasWinchRear;
        bool isFree = PadMeansWinch && hud.StickIsFree;
        bool pad =
            isFree
            && (hasBoth ? Input.Tapped(PadButton.LeftStick) : Input.Pressed(PadButton.LeftStick));
        bool padRear = isFree && hasBoth && Input.HeldLong(PadButton.LeftStick);
        bool key = Keys.Winch.Pressed || Keys.WinchRear.Pressed || pad || padRear;
        // The first press takes a stranger's rope off, whatever that rope does.
        if (beingWinched && key)
            GetUnWinched();
        else if (Aims && key)
            AimOrRelease(wantToWinchRear);
        else if (Keys.Winch.Pressed || pad && (hasWinch || winching))
            AimOrRelease(false);
        else if (Keys.WinchRear.Pressed || pad || padRear)
            AimOrRelease(true);
        if (!WorksWinch || Input.MousePressed(1) && LeaveAim())
            return;
        int way = Way(Keys.SteerLeft, Keys.SteerRight, PadButton.Left, PadButton.Right);
        if (Aims && way != 0)
            WinchAim.Step(way);
        int turn = Way(Keys.WinchOut, Keys.WinchIn, PadButton.Down, PadButton.Up);
        if (turn < 0 && LeaveAim())
            return;
        if (turn == 0)
            return;
        Reel(false, turn);
        Reel(true, turn);

        static int Way(InputAction less, InputAction more, PadButton padLess, PadButton padMore) =>
            less.Pressed || Input.Pressed(padLess) ? -1
            : more.Pressed || Input.Pressed(padMore) ? 1
            : 0;
    }

    /// <summary>Stops aiming the winch without hooking on. False if the player wasn't aiming.</summary>
    public bool LeaveAim()
    {
        if (!Aims)
            return false;
        ReleaseWinch(wantToWinchRear);
        return true;
    }

    /// <summary>
    /// One key for the whole use of a winch: the first press aims it, the next hooks it on to the chosen mark, and the last
    /// one lets go.
    /// </summary>
    void AimOrRelease(bool rear)
    {
        if (!InUse(rear))
        {
            if (rear ? hasWinchRear : hasWinch)
                ToggleWinchCam(rear);
        }
        else if (!(rear ? wantToWinchRear : wantToWinchFront))
            ReleaseWinch(rear);
        else if (!WinchAim.Take())
            Taps.Refuse("WinchTooFar");
    }
}
