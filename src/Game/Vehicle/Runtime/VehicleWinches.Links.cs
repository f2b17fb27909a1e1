using System.Collections;

namespace Vostrane.Game;

/// <summary>Winch ropes between vehicles in multiplayer: attaching, refusing and releasing them.</summary>
public sealed partial class VehicleWinches
{
    /// <summary>Vehicles whose winches hold this one, as their players' games have said.</summary>
    [NotCopied]
    readonly List<VehicleInfo> winchers = [];

    /// <summary>
    /// Players whose ropes the vehicle's driver has taken off, with the game time until which they can't hook on again. Each
    /// time it takes them longer: Freedom seconds at first, and LongerEachTime times as long after that. All who have joined
    /// since count as one (<see cref="Newcomers"/>), as a player gets a new number when he leaves and comes again.
    /// </summary>
    [NotCopied]
    readonly Dictionary<int, (double Until, float Pause)> refused = [];
    const float Freedom = 20;
    const float LongerEachTime = 4;
    const int Newcomers = 0;

    /// <summary>The highest number of a player with a vehicle here when the driver last took off a rope.</summary>
    int newest = int.MaxValue;

    int KeyOf(VehicleInfo wincher) =>
        wincher.networkView!.creator > newest ? Newcomers : wincher.networkView.creator;

    void Refuse(VehicleInfo wincher)
    {
        int player = wincher.networkView!.creator;
        bool isNew = KeyOf(wincher) == Newcomers;
        float pause = refused.TryGetValue(KeyOf(wincher), out var last)
            ? last.Pause * LongerEachTime
            : Freedom;
        refused[player] = (Clock.Time + pause, pause);
        if (isNew || refused.GetValueOrDefault(Newcomers).Until < Clock.Time + Freedom)
            refused[Newcomers] = isNew ? refused[player] : (Clock.Time + Freedom, Freedom);
        newest = NetworkView.All.Select(static view => view.creator).Append(player).Max();
    }

    bool Refuses(VehicleInfo wincher) =>
        refused.GetValueOrDefault(KeyOf(wincher)).Until > Clock.Time;

    /// <summary>Whether the winch of any other player's vehicle holds this one.</summary>
    internal bool IsHeld => winchers.Count > 0;

    internal bool IsHeldBy(VehicleInfo other) => winchers.Contains(other);

    void TakeHold(VehicleInfo wincher)
    {
        if (!IsHeldBy(wincher))
            winchers.Add(wincher);
        vehicle.winchedOrWinching = true;
    }

    /// <summary>Notes that some of the winches that hold this vehicle have let go of it.</summary>
    void LoseHold(Predicate<VehicleInfo> which)
    {
        if (winchers.RemoveAll(which) == 0 || IsHeld)
            return;
        vehicle.winchedOrWinching = false;
        if (vehicle.MyCarMpOnlineOnly())
            PlayerVehicle.Controls?.GetWinched(false);
    }

    /// <summary>
    /// Whether a winch can't hold this vehicle any more: its player has left, one of the two has muted the other, or it is
    /// too far away. Nobody sends a message about the release then.
    /// </summary>
    bool IsOutOfReach(VehicleInfo wincher) =>
        wincher == null
        || !Touch(vehicle, wincher)
        || Vector3.Distance(Position, wincher.Position) > Winch.Farthest;

    /// <summary>
    /// Metres that others can pull this vehicle while its driver touches neither pedals nor steering wheel. He may not be at
    /// his machine, so their ropes are taken off then.
    /// </summary>
    const float LongestIdleTow = 12;
    Vector3 drivenAt;

    /// <summary>
    /// Seconds for which others' ropes can hold this vehicle back although its driver gives gas. He wants to get away then,
    /// and may not know how to take them off.
    /// </summary>
    const float LongestHeldBack = 6;
    float heldBack;

    bool IsHeldBack(CarController driver)
    {
        bool isBackwards = driver is MobileCarController { reverse: true };
        Vector3 way = (isBackwards ? -1 : 1) * Object.Forward;
        return (isBackwards ? driver.brakeInput : driver.throttleInput) > 0.3f
            && Vector3.Dot(vehicle.myBody!.Velocity, way) < 1
            && winchers.Exists(wincher =>
                wincher != null
                && Vector3.Dot(Maths.Normal(wincher.Position - Position), way) < -0.3f
            );
    }

    void WatchTow()
    {
        if (IsHeld && vehicle.Get<CarController>() is { } hands && IsHeldBack(hands))
            heldBack += Clock.FixedStep;
        else
            heldBack = MathF.Max(heldBack - Clock.FixedStep, 0);
        if (heldBack > LongestHeldBack)
        {
            heldBack = 0;
            DisconnectSomeoneElsesWinch();
        }
        if (
            !IsHeld
            || vehicle.Get<CarController>() is not { } driver
            || driver.throttleInput + driver.brakeInput + MathF.Abs(driver.steerInput) > 0.02f
        )
            drivenAt = Position;
        else if (Vector3.Distance(Position, drivenAt) > LongestIdleTow)
            DisconnectSomeoneElsesWinch();
    }

    /// <summary>Maximum number of winches on another player's vehicle.</summary>
    const int MostWinches = 8;

    static bool Touch(VehicleInfo one, VehicleInfo other) =>
        Physics.GetLayerCollision(one.Object.Layer, other.Object.Layer);

    static VehicleInfo? OfView(int id) => NetworkView.Find(id)?.Get<VehicleInfo>();

    /// <summary>
    /// While another player's vehicle is on a winch rope, its copy in this game follows the received positions less strictly,
    /// so that the rope can pull it.
    /// </summary>
    public void SetSmoothing()
    {
        if (vehicle.smoother != null)
            vehicle.smoother!.disableSmoothing = vehicle.winchedOrWinching;
    }

    /// <summary>
    /// Tells the other players that a winch of this vehicle is now attached to another player's vehicle. If that isn't
    /// allowed, the winch is released instead.
    /// </summary>
    public void WinchSomeone(int targetNetworkView, Winch winch)
    {
        if (OfView(targetNetworkView) is not { drivetrain: not null } target)
            return;
        string name = target.networkView!.ownerName;
        if (
            Touch(vehicle, target)
            && !vehicle.inNoWinchZone
            && !target.inNoWinchZone
            && target.Health.GetOtherWinchAllowed()
        )
        {
            vehicle.networkView!.Call(
                Calls.GetWinched,
                NetworkView.Targets.Others,
                targetNetworkView,
                vehicle.networkView.viewId,
                Array.IndexOf(Winches, winch)
            );
            VehicleInfo.ReportWinch(true, $"{name} getting Winched by me");
            vehicle.winchedOrWinching = vehicle.winchingSomeone = true;
            target.Ropes.TakeHold(vehicle);
            return;
        }
        VehicleInfo.TellPlayer(Labels.T("CantWinchPlayer"));
        VehicleInfo.ReportWinch(true, $"Tried to winch {name}, no collision");
        vehicle.winchingSomeone = false;
        DisconnectAllMyWinchesLocally();
    }

    /// <summary>
    /// Notes that a winch of this vehicle now holds another vehicle. The game of the winch's owner calls this in the other
    /// players' games.
    /// </summary>
    /// <param name="target">Network id of the vehicle that is held.</param>
    [RemoteCall(Calls.GetWinched, About = 0, Within = Winch.Farthest, AtOnce = 6, PerSecond = 0.2f)]
    public void GetWinched(int target, int wincherID, int winchId)
    {
        if (
            OfView(target) is not { } held
            || held == vehicle
            || !Touch(vehicle, held)
            || vehicle.inNoWinchZone
            || held.inNoWinchZone
            || held.Ropes.Refuses(vehicle)
            || !held.Health.GetOtherWinchAllowed()
        )
            return;
        if (held.MyCarMpOnlineOnly() && !held.Ropes.IsHeldBy(vehicle))
            PlayerVehicle.Controls?.GetWinched(true, vehicle.myName);
        held.Ropes.TakeHold(vehicle);
    }

    /// <summary>Tells another player that a winch of this vehicle has released his vehicle.</summary>
    public void UnWinchSomeone(int targetNetworkView)
    {
        if (OfView(targetNetworkView) is not { beingWinched: true } target)
            return;
        vehicle.networkView!.Call(
            Calls.GetUnWinched,
            NetworkView.Targets.Others,
            targetNetworkView,
            vehicle.networkView.viewId
        );
        vehicle.winchingSomeone = vehicle.winchedOrWinching = false;
        target.Ropes.LoseHold(wincher => wincher == vehicle);
    }

    [RemoteCall(Calls.GetUnWinched)]
    void GetUnWinched(int target, int wincherID)
    {
        if (OfView(target) is not { } held || !held.Ropes.IsHeldBy(vehicle))
            return;
        VehicleInfo.ReportWinch(
            false,
            $"{held.networkView!.ownerName} getting unwinched from {vehicle.networkView!.ownerName}"
        );
        held.Ropes.LoseHold(wincher => wincher == vehicle);
        held.HoldDriverStill(5);
        vehicle.HoldDriverStill(5);
    }

    /// <summary>Frees the vehicle from all ropes of other vehicles.</summary>
    public void DisconnectSomeoneElsesWinch()
    {
        VehicleInfo[] told = [.. winchers.Where(static wincher => wincher != null)];
        foreach (VehicleInfo wincher in told)
        {
            Refuse(wincher);
            Free(wincher);
        }
        if (IsHeld)
            vehicle.winchedOrWinching = false;
        winchers.Clear();
        foreach (VehicleInfo other in GameObject.FindAll<VehicleInfo>())
        {
            if (other == vehicle || !other.Ropes.IsWinchConnectedToTransform(Object))
                continue;
            // In single player there is nobody to notify, so the winch is disconnected directly.
            if (!Membership.InRoom)
                other.Ropes.FindConnectedWinch(Object).Living()?.Disconnect();
            else if (!told.Contains(other))
            {
                Free(other);
                vehicle.HoldDriverStill(5);
            }
        }

        void Free(VehicleInfo wincher) =>
            vehicle.networkView!.Call(
                Calls.Unwinch,
                NetworkView.Targets.Others,
                wincher.networkView!.viewId
            );
    }

    /// <summary>
    /// Disconnects another vehicle's winch (wincherToDc) from this vehicle, because this vehicle's driver wants to be free.
    /// </summary>
    [RemoteCall(Calls.Unwinch)]
    void Unwinch(int wincherToDc)
    {
        if (
            OfView(wincherToDc) is not { } puller
            || puller.Ropes.FindConnectedWinch(Object) is not { } winch
        )
            return;
        LetGo(puller, winch);
    }

    static void LetGo(VehicleInfo puller, Winch winch)
    {
        winch.Disconnect();
        if (puller.MyCarMpOnlineOnly())
            PlayerVehicle.Controls?.ReleaseWinch(winch.isRear);
        puller.winchedOrWinching = false;
    }

    /// <summary>
    /// Takes all ropes off this copy of another player's vehicle, and its own ropes off others, because it is about to vanish
    /// from this player's level.
    /// </summary>
    internal void CutAll()
    {
        DisconnectAllMyWinchesLocally();
        foreach (VehicleInfo other in GameObject.FindAll<VehicleInfo>())
        {
            if (other == vehicle)
                continue;
            if (other.Ropes.FindConnectedWinch(Object) is { } winch)
                LetGo(other, winch);
            other.Ropes.LoseHold(wincher => wincher == vehicle);
        }
        LoseHold(static _ => true);
    }

    /// <summary>
    /// Whether a rope can hold the vehicle above the ground at a position: another vehicle's from above, or its own.
    /// </summary>
    internal bool HoldAt(Vector3 place) =>
        winchers.Exists(wincher => wincher != null && wincher.Position.Y > place.Y)
        || Array.Exists(Winches, winch => winch != null && winch.Holds(place));

    /// <summary>
    /// Sets up a winch of this vehicle. In other players' games the winch doesn't exist yet, so it is created there first,
    /// with the network id from its owner's game.
    /// </summary>
    /// <param name="winchViewId">Network id of the winch.</param>
    /// <param name="path">Path of the object that marks the winch's position on the vehicle.</param>
    [RemoteCall(Calls.FinishWinchSetup)]
    public void FinishWinchSetup(int creatorId, int winchViewId, bool rear, string path)
    {
        Log.Detail(
            $"winch setup: Got RPC FinishWinchSetup on {Name}, creator {creatorId}, winchView {winchViewId}, rear {rear}, path {path}"
        );
        NetworkView own = vehicle.networkView!;
        // Nobody else fits winches to this player's own vehicle.
        if (NetworkView.IsCalledFromOutside && own.creator == Membership.Me)
            return;
        if (NetworkView.Find(winchViewId) is not { } view)
        {
            if (
                NetworkView.IsCalledFromOutside
                && (!NetworkView.IsFree(winchViewId, own.creator) || Winches.Length >= MostWinches)
            )
                return;
            view = vehicle.carUpgrader!.MakeSharedWinch(winchViewId);
        }
        else if (view.creator != own.creator)
            return;
        Log.Detail($"winch setup: FinishWinchSetup on {Name}, networkView is {view.Name}");
        Winch? winch = view.Get<Winch>();
        Log.Detail(
            $"winch setup: FinishWinchSetup have winch {winch != null}, {winch.Living()?.Name}"
        );
        if (winch != null)
            StartRoutine(WaitALittleToFinishNotMineWinchSetup(own.viewId, rear, path, winch!));
    }

    /// <summary>
    /// Waits until another player's vehicle has its parts, one of which may carry the winch, and then sets the winch up.
    /// </summary>
    IEnumerator WaitALittleToFinishNotMineWinchSetup(
        int creatorId,
        bool rear,
        string path,
        Winch winch
    )
    {
        if (!vehicle.networkView!.IsMine)
            yield return Wait.RealSeconds(3);
        if (winch != null)
            winch.FinishNotMineWinchSetup(creatorId, rear, path);
    }
}
