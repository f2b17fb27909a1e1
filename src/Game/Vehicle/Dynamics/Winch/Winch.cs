namespace Vostrane.Game;

/// <summary>Winch of a vehicle: pulls it towards a hook on a rope that it winds in and pays out.</summary>
public sealed partial class Winch : Component, IObserved
{
    /// <summary>Greatest distance in metres from a body's origin at which the rope can be attached to it.</summary>
    const float AnchorReach = 34.5f;

    /// <summary>Object that the hook is attached to.</summary>
    public GameObject? WinchTarget;

    /// <summary>Marker object with the hook's model, at the position where the hook is attached.</summary>
    GameObject? BuiltinWinchTarget;

    /// <summary>World position at which the hook is attached.</summary>
    Vector3 WinchPosOnTarget;

    /// <summary>Force in newtons for each metre that the rope is stretched.</summary>
    public float winchForce { get; private set; } = 10000;

    /// <summary>Speed in metres a second at which the motor winds the rope in; not a factor, despite the name.</summary>
    public float winchSpeedMult { get; private set; } = 1;

    /// <summary>Length in metres of the whole rope.</summary>
    float reach = 25;

    /// <summary>Point at which the rope leaves the winch.</summary>
    public GameObject? WinchPos;
    public SpringJoint? WinchJoint { get; private set; }

    /// <summary>What the drum has to do: 1 winds the rope in, -1 pays it out, 0 holds it.</summary>
    public float winchSpeed;

    /// <summary>Smoothed speed of the drum as a fraction of its full speed; negative while it winds in.</summary>
    public float realWinchSpeed { get; private set; }

    /// <summary>True while the winch pulls but the load doesn't follow.</summary>
    public bool winchStruggling { get; private set; }
    public bool hasWinchTarget { get; private set; }

    /// <summary>Distance in metres from the winch to the hook, and by how much it grew in the last physics step.</summary>
    public float actualWinchDistance { get; private set; }
    public float actualWinchSpeed { get; private set; }

    /// <summary>
    /// Length of the rope in metres in the latest physics step, before the drum turned. Compared with the length afterwards,
    /// it gives the drum's speed.
    /// </summary>
    float lastWinchDist;

    /// <summary>
    /// Length in metres of the rope that is paid out at present. If the hook is nearer than that, the rope hangs slack.
    /// </summary>
    public float winchJointMaxDistance { get; private set; }

    /// <summary>Distance to the hook divided by the rope's length; below 1 the rope hangs slack.</summary>
    float ropeTightness = 1;
    public bool isRear;

    /// <summary>True for a further winch at the rear that copies what the first rear winch does.</summary>
    public bool isCopyCat;

    /// <summary>Hook model parked at the winch, hidden while the rope is in use.</summary>
    public GameObject? ToHideWhenWinchConnected;
    float springDamperMult = 10;

    VehicleInfo? vehicle;

    /// <summary>Stiffness of the rope by its tightness: 0 while it hangs slack, 1 when it is taut.</summary>
    static readonly Curve tightnessCurve = new(
        new Curve.Key(0, 0, 0, 0),
        new Curve.Key(0.9f, 0, 0, 0),
        new Curve.Key(1, 1, 0, 0)
    );

    /// <summary>Position in the winch's model at which the rope leaves it.</summary>
    internal static readonly Vector3 RopeExit = new(0, 0.084f, 0.3f);

    /// <summary>Pulling force in the rope, in newtons.</summary>
    public float Tension { get; private set; }

    /// <summary>Motor load, smoothed: 0 is none, at 1 it stalls.</summary>
    public float Load { get; private set; }

    public void Fit(WinchSpec spec) =>
        (winchForce, winchSpeedMult, reach) = (spec.Pull / Stretch, spec.Speed, spec.Reach);

    protected override void OnCreated()
    {
        WinchPos = Object.Parent;
        vehicle = GetInParents<VehicleInfo>(true);
    }

    protected override void OnDestroyed()
    {
        Disconnect();
        if (BuiltinWinchTarget != null)
            GameObject.Destroy(BuiltinWinchTarget!);
    }

    /// <summary>Attaches the hook to an object; the rope starts to hold in the next physics step.</summary>
    public void ConnectWinch(GameObject wTarget, Vector3 winchPosOnTarget)
    {
        (WinchTarget, WinchPosOnTarget) = (wTarget, winchPosOnTarget);
        if (BuiltinWinchTarget == null)
            MakeMarker();
        winchSpeed = 0;
    }

    /// <summary>Runs the winch for one physics step.</summary>
    public void ProcessWinching(VehicleInfo vehicleInfo, NetworkView? networkView)
    {
        vehicle = vehicleInfo;
        if (vehicleInfo.inNoWinchZone)
        {
            Disconnect();
            if (vehicleInfo.beingWinched)
                vehicleInfo.Ropes.DisconnectSomeoneElsesWinch();
        }
        if (hasWinchTarget)
            vehicleInfo.winchedOrWinching = true;
        if (BuiltinWinchTarget == null)
            return;
        if (vehicleInfo.MySim())
            ProcessLocal();
        else
            ProcessRemote();
    }

    /// <summary>Copies the state of the first winch at the same end of the vehicle.</summary>
    public void Follow(Winch lead)
    {
        if (lead.WinchTarget != null && BuiltinWinchTarget == null)
            MakeMarker();
        if (lead.WinchTarget == null && WinchTarget != null)
            Disconnect();
        (hasWinchTarget, WinchTarget) = (lead.hasWinchTarget, lead.WinchTarget);
        (lastWinchDist, actualWinchDistance) = (lead.lastWinchDist, lead.actualWinchDistance);
        (winchForce, winchSpeed) = (lead.winchForce, lead.winchSpeed);
        (realWinchSpeed, winchTargetViewId) = (lead.realWinchSpeed, lead.winchTargetViewId);
        WinchPosOnTarget = lead.WinchPosOnTarget;
    }

    void ProcessLocal()
    {
        if (WinchTarget != null)
        {
            ShowParkedHook(false);
            hasWinchTarget = true;
            BuiltinWinchTarget!.Position = WinchPosOnTarget;
            Vector3 way = WinchPosOnTarget - WinchPos!.Position;
            if (WinchJoint != null)
                UpdateJoint(way);
            else
            {
                SetUpJoint(way);
                if (WinchJoint != null)
                    winchJointMaxDistance = WinchJoint!.MaxDistance;
            }
        }
        else if (hasWinchTarget)
            Unwinch();
    }

    /// <summary>Releases the rope because the object that the hook was attached to no longer exists.</summary>
    void Unwinch()
    {
        LetGo();
        vehicle!.winchingSomeone = false;
    }

    /// <summary>Releases the hook and removes the rope.</summary>
    public void Disconnect()
    {
        if (WinchJoint != null)
            FreeLoad(WinchJoint!.ConnectedBody);
        LetGo();
    }

    void LetGo()
    {
        TellOfRelease();
        if (Load > 0.15f)
            Sound(AudioOneShotManager.Instance.Living()?.ropeSlip, WinchPosOnTarget);
        Load = Tension = 0;
        (WinchTarget, hasWinchTarget, winchStruggling, winchTargetViewId) = (
            null,
            false,
            false,
            -1
        );
        (winchSpeed, realWinchSpeed, ropeTightness) = (0, 0, 1);
        if (tree != null)
            tree!.DropRope();
        tree = null;
        if (WinchJoint != null)
            GameObject.Destroy(WinchJoint!);
        if (Rope != null)
            GameObject.Destroy(Rope!);
        if (strap != null)
            GameObject.Destroy(strap!);
        (WinchJoint, Rope, RopeRenderer, strap) = (null, null, null, null);
        if (hookModel != null)
            hookModel!.Active = false;
        ShowParkedHook(true);
    }

    /// <summary>The end of the rope from which the parked hook hangs, in the winch's own space.</summary>
    static readonly Vector3 hookHangsFrom = new(0, 0.084f, 0.3f);

    /// <summary>
    /// Lets the parked hook hang down, or hitches it up sideways, so that it doesn't hide the number plate below the winch.
    /// </summary>
    internal void ParkHook(bool aside)
    {
        if (ToHideWhenWinchConnected is not { } hook || hook == null)
            return;
        hook.LocalEulerAngles = new Vector3(0, 0, aside ? 85 : 0);
        hook.LocalPosition = hookHangsFrom - Vector3.Transform(hookHangsFrom, hook.LocalRotation);
    }

    void ShowParkedHook(bool shown)
    {
        if (ToHideWhenWinchConnected != null)
            ToHideWhenWinchConnected!.Active = shown;
    }
}
