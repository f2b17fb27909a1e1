using static Vostrane.Game.ControlUIManager;
using static Vostrane.Game.Haptics.HapticTypes;

namespace Vostrane.Game;

/// <summary>Aims, winds and releases the winches; each end of the vehicle has its own buttons.</summary>
public sealed partial class WinchControls
{
    const int FrontView = 10;
    const int RearView = 11;

    /// <summary>What a button of a winding winch is tinted with.</summary>
    static readonly Color Winding = new(0.5f, 1, 0.5f);

    /// <summary>Lets go of somebody else's rope.</summary>
    public GameObject WinchGetReleasedButtonR = null!;

    // To aim, and to let go.
    public GameObject WinchButtonR = null!;
    public GameObject WinchReleaseButtonR = null!;
    public GameObject WinchRearButtonR = null!;
    public GameObject WinchRearReleaseButtonR = null!;

    // To wind in (F) and to pay out (B).
    public Button WinchButtonFR = null!;
    Button WinchButtonBR = null!;
    public Button WinchRearButtonFR = null!;
    Button WinchRearButtonBR = null!;

    /// <summary>A winch is aimed or hooked on.</summary>
    public bool winching;
    public bool winchingRear;

    /// <summary>The next tap chooses what that winch hooks on to.</summary>
    public bool wantToWinchFront;
    public bool wantToWinchRear;

    /// <summary>Somebody else's winch holds the vehicle.</summary>
    bool beingWinched;

    /// <summary>Metres a second at which a weak winch can still be aimed.</summary>
    public int winchSpeedLimit = 1;

    /// <summary>One of the two takes the free part of the screen.</summary>
    public GameObject WinchTouchpad = null!;
    public GameObject NormalTouchpad = null!;

    bool hasWinch => hud.Vehicle.Living()?.Ropes.GetWinch(false) != null;

    bool hasWinchRear => hud.Vehicle.Living()?.Ropes.GetWinch(true) != null;

    bool Aims => wantToWinchFront || wantToWinchRear;

    internal void RefreshWinchButtons()
    {
        ShowWinchPad(false);
        WinchGetReleasedButtonR.Active = beingWinched;
        foreach (bool rear in (ReadOnlySpan<bool>)[false, true])
            ShowWinchButtons(rear);
    }

    ref bool InUse(bool rear) => ref rear ? ref winchingRear : ref winching;

    void ShowWinchButtons(bool rear)
    {
        bool used = InUse(rear);
        (GameObject aim, GameObject release) = rear
            ? (WinchRearButtonR, WinchRearReleaseButtonR)
            : (WinchButtonR, WinchReleaseButtonR);
        aim.Active = !used && (rear ? hasWinchRear : hasWinch);
        release.Active = used;
        (Button wind, Button pay) = ReelButtons(rear);
        wind.Object.Parent!.Active = hud.Vehicle.Living()?.Ropes.HasWinchTarget(rear) ?? false;
        wind.Colour = pay.Colour = White;
    }

    (Button Wind, Button Pay) ReelButtons(bool rear) =>
        rear ? (WinchRearButtonFR, WinchRearButtonBR) : (WinchButtonFR, WinchButtonBR);

    void ShowWinchPad(bool shown)
    {
        WinchTouchpad.Active = shown;
        NormalTouchpad.Active = !shown;
    }

    /// <summary>Each frame: nobody aims a winch while he drives.</summary>
    public void StepWinchButtons(float speed)
    {
        foreach (bool rear in (ReadOnlySpan<bool>)[false, true])
        {
            GameObject aim = rear ? WinchRearButtonR : WinchButtonR;
            if (speed > winchSpeedLimit)
                aim.Active = false;
            else if (speed < winchSpeedLimit)
                aim.Active = !InUse(rear) && (rear ? hasWinchRear : hasWinch);
            if (InUse(rear))
                ShowTurning(rear);
        }
    }

    public void ToggleWinchCam() => ToggleWinchCam(false);

    /// <summary>Begins to aim a winch, or stops.</summary>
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
            hud.Drive is { } drive
            && drive.velo < 0.5f * PlayerVehicle.Upgrader!.winchLevel + winchSpeedLimit
        )
        {
            Pulse(SoftImpact);
            InUse(rear) = true;
            (wantToWinchFront, wantToWinchRear) = (!rear, rear);
            ShowWinchButtons(rear);
            hud.Driver!.SetCam(rear ? RearView : FrontView);
            ShowWinchPad(true);
        }
        else if (hud.Drive != null)
            WinchTaps.Refuse("WinchTooFast");
        if (!Holds(PremiumConsumable.ConsumableType.WinchAnchor))
            foreach (GameObject marker in hud.Pedals.WinchAnchors)
                marker.Active = false;
    }

    void LeaveWinchView(bool rear)
    {
        if (CameraIndex == (rear ? RearView : FrontView))
            hud.Driver!.SetCam(0);
    }

    /// <summary>Everything as it is while nothing is aimed.</summary>
    void UnHideUI()
    {
        hud.SetControlType(hud.selectedSteering, hud.selectedInversion == 0);
        hud.ShowHideSteeringWheels(true);
        ShowWinchPad(false);
    }

    /// <summary>A winch was hooked on.</summary>
    public void ShowHooked(bool rear)
    {
        wantToWinchFront = wantToWinchRear = false;
        hud.Driver!.SetCam(0);
        UnHideUI();
        ReelButtons(rear).Wind.Object.Parent!.Active = true;
    }

    public void ReleaseWinch() => ReleaseWinch(false);

    public void ReleaseWinch(bool rear)
    {
        wantToWinchFront = wantToWinchRear = false;
        if (winching || winchingRear)
        {
            Pulse(RigidImpact);
            hud.Vehicle.Living()?.Ropes.DisconnectMyWinchLocally(rear);
            InUse(rear) = false;
            LeaveWinchView(rear);
            ShowWinchButtons(rear);
            UnHideUI();
        }
        if (!beingWinched)
            return;
        GetWinched(false);
        hud.Vehicle.Living()?.Ropes.DisconnectSomeoneElsesWinch();
    }

    /// <summary>Lets go at both ends; a mission begins and ends without a rope.</summary>
    public void ReleaseWinches()
    {
        ReleaseWinch(true);
        ReleaseWinch(false);
        hud.Vehicle.Living()?.Ropes.DisconnectAllMyWinchesLocally();
    }

    public void WinchForward() => WinchForward(false);

    void WinchForward(bool rear) => Reel(rear, 1);

    public void WinchBackward() => WinchBackward(false);

    void WinchBackward(bool rear) => Reel(rear, -1);

    /// <summary>Either button stops a winch that runs.</summary>
    void Reel(bool rear, int way)
    {
        if (hud.Vehicle.Living()?.Ropes.GetWinch(rear) is not { hasWinchTarget: true } winch)
            return;
        winch.winchSpeed = winch.winchSpeed == 0 ? way : 0;
        ShowTurning(rear);
    }

    /// <summary>A winch also stops by itself when the vehicle has arrived.</summary>
    void ShowTurning(bool rear)
    {
        if (hud.Vehicle.Living()?.Ropes.GetWinch(rear) is not { } winch)
            return;
        (Button wind, Button pay) = ReelButtons(rear);
        wind.Colour = winch.winchSpeed >= 0.99f ? Winding : White;
        pay.Colour = winch.winchSpeed <= -0.99f ? Winding : White;
    }

    /// <summary>Somebody else's winch took hold of the vehicle, or let go.</summary>
    public void GetWinched(bool state)
    {
        Pulse(Failure);
        WinchGetReleasedButtonR.Active = beingWinched = state;
    }

    public void GetUnWinched()
    {
        if (!beingWinched)
            return;
        GetWinched(false);
        hud.Vehicle.Living()?.Ropes.DisconnectSomeoneElsesWinch();
    }
}
