using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>Aims, winds and releases the winches; each end of the vehicle has its own buttons.</summary>
sealed partial class WinchControls
{
    const int FrontView = 10;
    const int RearView = 11;

    /// <summary>Colour of a winch button while the winch is running.</summary>
    static readonly Color Winding = new(0.5f, 1, 0.5f);

    /// <summary>
    /// Winch controls for one end of the vehicle: buttons to aim and release, and in a separate row, to wind in and pay out.
    /// The anchor icon is shown if ground anchors can be used.
    /// </summary>
    public sealed record End(
        Button Aim,
        Button Release,
        GameObject Anchor,
        GameObject Reel,
        Button Wind,
        Button Pay
    );

    readonly ControlUIManager hud;
    readonly UIManager ui;

    public WinchTaps Taps { get; }

    public End Front { get; }
    public End Rear { get; }

    /// <summary>Button that unhooks another player's rope.</summary>
    readonly Button unhook;

    /// <summary>Whether the front winch is aimed or hooked on. <see cref="winchingRear"/> says the same of the rear winch.</summary>
    public bool winching;
    public bool winchingRear;

    /// <summary>
    /// Whether the next tap chooses what the front winch hooks on to. <see cref="wantToWinchRear"/> says the same of the rear
    /// winch.
    /// </summary>
    public bool wantToWinchFront;
    public bool wantToWinchRear;

    /// <summary>Whether another player's winch holds the vehicle.</summary>
    bool beingWinched;

    /// <summary>The speed in metres a second up to which a winch can be aimed in this level. Better winches add to it.</summary>
    static int winchSpeedLimit => LevelList.Current.WinchSpeed;

    /// <summary>
    /// Touch area that receives touches beside the buttons while a winch is being aimed. <see cref="NormalTouchpad"/>
    /// receives them at all other times.
    /// </summary>
    public GameObject WinchTouchpad { get; }
    public GameObject NormalTouchpad { get; }

    bool hasWinch => Vehicle.Living()?.Ropes.GetWinch(false) != null;

    bool hasWinchRear => Vehicle.Living()?.Ropes.GetWinch(true) != null;

    internal bool Aims => wantToWinchFront || wantToWinchRear;

    /// <summary>The vehicle for which the buttons were last set up.</summary>
    VehicleInfo? fitted;

    internal void RefreshWinchButtons()
    {
        if (fitted != Vehicle)
        {
            fitted = Vehicle;
            winching = winchingRear = wantToWinchFront = wantToWinchRear = false;
        }
        ShowWinchPad(false);
        unhook.Object.Active = beingWinched;
        foreach (bool rear in (ReadOnlySpan<bool>)[false, true])
            ShowWinchButtons(rear);
    }

    ref bool InUse(bool rear) => ref rear ? ref winchingRear : ref winching;

    void ShowWinchButtons(bool rear)
    {
        bool used = InUse(rear);
        End end = EndAt(rear);
        end.Aim.Object.Active = !used && (rear ? hasWinchRear : hasWinch);
        end.Release.Object.Active = used;
        end.Reel.Active = Vehicle.Living()?.Ropes.HasWinchTarget(rear) ?? false;
        end.Wind.Colour = end.Pay.Colour = White;
    }

    End EndAt(bool rear) => rear ? Rear : Front;

    /// <summary>The buttons that wind the winches, in the place where the pad for aiming has its keys.</summary>
    readonly GameObject reels;

    void ShowWinchPad(bool shown)
    {
        WinchTouchpad.Active = shown;
        NormalTouchpad.Active = reels.Active = !shown;
    }

    /// <summary>
    /// Updates the winch buttons; called in each frame. The buttons that aim a winch are hidden while the vehicle is too fast
    /// for it.
    /// </summary>
    public void StepWinchButtons()
    {
        if (Drive is not { velo: var speed })
            return;
        Vehicle!.Ropes.IsAimed = Aims;
        foreach (bool rear in (ReadOnlySpan<bool>)[false, true])
        {
            GameObject aim = EndAt(rear).Aim.Object;
            if (speed > winchSpeedLimit)
                aim.Active = false;
            else if (speed < winchSpeedLimit)
                aim.Active = !InUse(rear) && (rear ? hasWinchRear : hasWinch);
            if (InUse(rear))
                ShowTurning(rear);
        }
    }

    /// <summary>Begins to aim a winch, or returns to the driving view if the winch is in use already.</summary>
    /// <param name="rear">True for the rear winch, false for the front one.</param>
    public void ToggleWinchCam(bool rear)
    {
        if (InUse(rear))
        {
            LeaveWinchView(rear);
            UnHideUI();
            Pulse(SoftImpact);
            wantToWinchFront = wantToWinchRear = false;
        }
        else if (
            Drive is { } drive
            && drive.velo < 0.5f * PlayerVehicle.Upgrader!.winchLevel + winchSpeedLimit
        )
        {
            Pulse(SoftImpact);
            InUse(rear) = true;
            (wantToWinchFront, wantToWinchRear) = (!rear, rear);
            ShowWinchButtons(rear);
            Driver!.SetCam(rear ? RearView : FrontView);
            ShowWinchPad(true);
        }
        else if (Drive != null)
            Taps.Refuse("WinchTooFast");
        if (!Holds(PremiumConsumable.ConsumableType.WinchAnchor))
            ShowAnchors(false);
    }

    public void ShowAnchors(bool show) => Front.Anchor.Active = Rear.Anchor.Active = show;

    void LeaveWinchView(bool rear)
    {
        if (CameraIndex == (rear ? RearView : FrontView))
            Driver!.SetCam(0);
    }

    /// <summary>Shows the controls again that are hidden while a winch is aimed.</summary>
    void UnHideUI()
    {
        hud.ShowControls();
        ShowWinchPad(false);
    }

    /// <summary>Shows the controls of a winch that has just been hooked on.</summary>
    public void ShowHooked(bool rear)
    {
        wantToWinchFront = wantToWinchRear = false;
        Driver!.SetCam(0);
        UnHideUI();
        EndAt(rear).Reel.Active = true;
    }

    /// <summary>Handles a tap or click into the level, which hooks on a winch that is aimed.</summary>
    public void HookOnAt(Vector2 at) => WinchAim.Tap(at);

    public void ReleaseWinch(bool rear)
    {
        wantToWinchFront = wantToWinchRear = false;
        if (winching || winchingRear)
        {
            Pulse(RigidImpact);
            Vehicle.Living()?.Ropes.DisconnectMyWinchLocally(rear);
            InUse(rear) = false;
            LeaveWinchView(rear);
            ShowWinchButtons(rear);
            UnHideUI();
        }
        if (!beingWinched)
            return;
        GetWinched(false);
        Vehicle.Living()?.Ropes.DisconnectSomeoneElsesWinch();
    }

    /// <summary>Releases the winches at both ends, as missions begin and end without a rope.</summary>
    public void ReleaseWinches()
    {
        ReleaseWinch(true);
        ReleaseWinch(false);
        Vehicle.Living()?.Ropes.DisconnectAllMyWinchesLocally();
    }

    /// <summary>
    /// Starts to wind a winch in or out, in the direction <c>way</c>. If the winch is already running, stops it instead.
    /// </summary>
    void Reel(bool rear, int way)
    {
        if (Vehicle.Living()?.Ropes.GetWinch(rear) is not { hasWinchTarget: true } winch)
            return;
        winch.winchSpeed = winch.winchSpeed == 0 ? way : 0;
        ShowTurning(rear);
    }

    void Stop(bool rear)
    {
        if (Vehicle.Living()?.Ropes.GetWinch(rear) is not { } winch)
            return;
        winch.winchSpeed = 0;
        ShowTurning(rear);
    }

    /// <summary>
    /// Colours the button for winding in or paying out while the winch runs in that direction. When the winch has stopped,
    /// neither is coloured.
    /// </summary>
    void ShowTurning(bool rear)
    {
        if (Vehicle.Living()?.Ropes.GetWinch(rear) is not { } winch)
            return;
        End end = EndAt(rear);
        end.Wind.Colour = winch.winchSpeed >= 0.99f ? Winding : White;
        end.Pay.Colour = winch.winchSpeed <= -0.99f ? Winding : White;
    }

    /// <summary>Shows that another player's winch has taken hold of the vehicle, or has let go.</summary>
    /// <param name="state">True if it has taken hold.</param>
    /// <param name="by">Name of the player who has just hooked on, to tell in the chat.</param>
    public void GetWinched(bool state, string by = "")
    {
        if (by != "")
            VehicleInfo.TellPlayer(Labels.T("RoomWinched", by, KeyGuide.NameOf(Keys.Winch)));
        Pulse(Failure);
        unhook.Object.Active = beingWinched = state;
    }

    public void GetUnWinched()
    {
        if (!beingWinched)
            return;
        GetWinched(false);
        Vehicle.Living()?.Ropes.DisconnectSomeoneElsesWinch();
    }

    /// <summary>Shows both winches hooked on, and another player's rope as well, for screenshots.</summary>
    public void ShowSample()
    {
        unhook.Object.Active = true;
        foreach (End end in (End[])[Front, Rear])
            end.Release.Object.Active = end.Reel.Active = true;
    }
}
