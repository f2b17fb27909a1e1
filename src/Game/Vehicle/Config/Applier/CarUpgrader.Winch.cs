using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Fits winches of the build's level to the mounts of the vehicle and its parts.</summary>
public partial class CarUpgrader
{
    /// <summary>
    /// Model that contains the winches of all levels. Its <see cref="ModelManager"/> shows one of them and hides the others.
    /// </summary>
    static GameObject WinchPrefab => ModelTemplates.LoadOrStandIn("Winches/Winch");

    /// <summary>
    /// True while the winches are being refitted. No other refit may start then, because it would find only some of the
    /// winches.
    /// </summary>
    bool refreshingWinches;

    WinchRef? frontMount;
    WinchRef? rearMount;
    List<WinchRef> bedMounts = [];

    public void RefreshWinchObjectNew()
    {
        if (refreshingWinches)
        {
            Log.Detail($"winch setup: tt refreshingWinches skip");
            return;
        }
        refreshingWinches = true;
        DestroyAllWinches();
        Log.Detail($"winch setup: tt refresh new");
        StartRoutine(WaitTwoFrames(ContinueWinchRefresh));
    }

    /// <summary>Refits the winches after parts were changed, which may have added or removed mounts.</summary>
    public void FitWinchesToParts() => StartRoutine(RefreshAfterParts());

    IEnumerator RefreshAfterParts()
    {
        while (refreshingWinches)
            yield return null;
        (WinchRef? front, WinchRef? rear, int beds) = (frontMount, rearMount, bedMounts.Count);
        FindMounts();
        if (frontMount != front || rearMount != rear || bedMounts.Count != beds)
            RefreshWinchObjectNew();
        else if (GetWinch(0) is { } winch)
            PlaceFrontWinch(frontMount!, winch);
    }

    /// <summary>
    /// Puts the front winch on its mount. If the number plate is at that height on the bumper, the winch stands on top of the
    /// bumper. Thin bumpers hold it in their middle, and a ram hides it behind its plate.
    /// </summary>
    void PlaceFrontWinch(WinchRef mount, Winch winch)
    {
        GameObject place = mount.ModelPos.Living() ?? mount.Object;
        winch.Object.SetPose(place.Position, place.Rotation);
        HoldWithoutBumper(winch.Object);
        winch.WinchPos = mount.Object;
        Vector3 at = Object.InverseTransformPoint(place.Position);
        Vector3? plate = vehicleInfo!.Paint.PlateOnBumper;
        if (plate is { } seen && MathF.Abs(seen.Y - at.Y) >= HalfNumber)
            plate = null;
        winch.ParkHook(plate is not null);
        if (plate is { } number)
            at = number + new Vector3(0, HalfBumper, -WinchBehindNumber);
        else if (
            mount.Object.Parent == Object
            && vehicleInfo.attachmentManager.Living() is { HoldsWinchInside: true }
            && winch.Object.Find("Bracket") == null
        )
            at.Z -= WinchInBumper;
        else
            return;
        winch.Object.Position = Object.TransformPoint(at);
        winch.WinchPos =
            winch.Object.Find("RopeExit")
            ?? new GameObject("RopeExit", winch.Object) { LocalPosition = Winch.RopeExit };
    }

    /// <summary>Half the height in metres of a number plate (HalfNumber) and of the bumper that carries it (HalfBumper).</summary>
    const float HalfNumber = 0.07f;
    const float HalfBumper = 0.085f;

    /// <summary>Metres by which the bumper's middle lies behind the mount, which is on its front.</summary>
    const float WinchInBumper = 0.2f;

    /// <summary>Distance in metres from a bumper's number plate back to the origin of a winch that stands on the bumper.</summary>
    const float WinchBehindNumber = 0.18f;

    /// <summary>Holds the front winch with brackets on the frame if the bumper has been removed.</summary>
    void HoldWithoutBumper(GameObject winch)
    {
        bool isBare =
            vehicleInfo!.attachmentManager.Living() is { } parts
            && parts.IsBareWhereStockIsNot(AttachmentCategories.Front);
        GameObject? bracket = winch.Find("Bracket");
        if (isBare && bracket == null)
            ModelTemplates.LoadOrStandIn("Winches/Bracket").Copy(winch).Name = "Bracket";
        else if (!isBare)
            GameObject.Destroy(bracket);
    }

    static IEnumerator WaitTwoFrames(Action onComplete)
    {
        yield return null;
        yield return null;
        onComplete();
    }

    IEnumerator WaitToRefreshWinches()
    {
        yield return null;
        yield return null;
        vehicleInfo!.Ropes.RefreshWinches();
        refreshingWinches = false;
    }

    void DestroyAllWinches()
    {
        foreach (Winch winch in vehicleInfo!.Ropes.Winches)
        {
            if (winch == null)
                continue;
            winch.Disconnect();
            if (winch.networkView.Living() is not { } view)
                GameObject.Destroy(winch.Object);
            else if (view.IsMine)
                view.DestroyForRoom();
        }
    }

    /// <summary>
    /// Finds the winch mounts. A mount on a bumper replaces the vehicle's own one, and mounts on a load bed replace the rear
    /// one.
    /// </summary>
    void FindMounts()
    {
        frontMount = Object.GetComponentInDirectChildren<WinchRef>();
        foreach (
            AttachmentCategories part in (AttachmentCategories[])
                [AttachmentCategories.Fascia, AttachmentCategories.Front]
        )
            frontMount = MountsOn(part).LastOrDefault(frontMount);
        rearMount = MountsOn(AttachmentCategories.Rear).LastOrDefault();
        bedMounts = MountsOn(AttachmentCategories.Beds);
    }

    List<WinchRef> MountsOn(AttachmentCategories category) =>
        vehicleInfo!.attachmentManager.Living() is { AttachmentParents.Length: > 0 } parts
        && parts.AttachmentParents[(int)category].Living() is { } holder
            ? holder.GetAllInChildren<WinchRef>()
            : [];

    void ContinueWinchRefresh()
    {
        FindMounts();
        Log.Detail($"Cont winch refresh, winchLevel {winchLevel}");
        int[] values = selectedPreset!.auxValues;
        bool fitted = winchLevel > 0 && values[AuxIndex.WinchRemoved] == 0;
        if (frontMount != null)
        {
            Log.Detail(
                $"Cont winch refresh, has frontref, level {values[AuxIndex.WinchLevel]}, hide {values[AuxIndex.WinchRemoved]}"
            );
            if (fitted)
                SpawnWinch(frontMount!, 0);
        }
        for (int i = 0; i < bedMounts.Count; i++)
            SpawnWinch(bedMounts[i], 2 + i);
        if (bedMounts.Count == 0 && rearMount != null && fitted)
            SpawnWinch(rearMount!, 1);
        StartRoutine(WaitToRefreshWinches());
    }

    /// <summary>Returns the winch at a mount: 0 is the front, 1 the rear, and 2 and higher are on the load bed.</summary>
    Winch? GetWinch(int id)
    {
        WinchRef? mount =
            id == 0 ? frontMount
            : id == 1 ? (bedMounts.Count > 0 ? null : rearMount)
            : bedMounts.ElementAtOrDefault(id - 2);
        return mount == null ? null : mount!.GetInChildren<Winch>(true);
    }

    void SpawnWinch(WinchRef winchRef, int index)
    {
        NetworkView? view = vehicleInfo!.networkView;
        if (
            !Membership.InRoom
            || view is not { viewId: > 0 }
            || view.IsMine && RoomConnection.Current == null
        )
        {
            Log.Detail($"winch setup: tt singleplayer");
            ContinueWinchSetup(winchRef, index != 0, WinchPrefab.Copy(winchRef.Object));
        }
        else if (view.IsMine)
        {
            Log.Detail($"winch setup: tt multiplayer");
            int id = MakeSharedWinch(RoomConnection.Current!.AllocateViewId()).viewId;
            string path = GetPathToVehicleInfo(winchRef.Object);
            Log.Detail($"winch setup: tt multiplayer, my car");
            vehicleInfo.Ropes.FinishWinchSetup(view.viewId, id, index != 0, path);
            CallFinishSetup(view.viewId, id, index != 0, path);
        }
        else
        {
            Log.Detail($"winch setup: tt multiplayer, NOT my car, requesting setup from owner");
            view.Call(Calls.RequestWinchSetup, NetworkView.Targets.Owner, Membership.Me, index);
        }
    }

    /// <summary>
    /// Tells the other players' games that the winch is ready. Games that join later request this message themselves.
    /// </summary>
    void CallFinishSetup(int creatorId, int winchViewId, bool rear, string path) =>
        vehicleInfo!.networkView!.Call(
            Calls.FinishWinchSetup,
            NetworkView.Targets.Others,
            creatorId,
            winchViewId,
            rear,
            path
        );

    /// <summary>
    /// Creates a winch that is synchronised in the multiplayer room under the given id; it belongs to the vehicle's owner.
    /// </summary>
    internal NetworkView MakeSharedWinch(int viewId)
    {
        GameObject made = WinchPrefab.Copy(Object);
        NetworkView view = made.Add<NetworkView>();
        NetworkView vehicle = vehicleInfo!.networkView!;
        (view.viewId, view.owner, view.creator) = (viewId, vehicle.owner, vehicle.creator);
        view.ownerName = vehicle.ownerName;
        Winch winch = made.Add<Winch>();
        winch.networkView = view;
        view.ObservedComponents.Add(winch);
        return view;
    }

    /// <summary>Answers another player's game, which asks which winch is fitted at a mount of this vehicle.</summary>
    [RemoteCall(Calls.RequestWinchSetup, By = Callers.Anyone, AtOnce = 12, PerSecond = 1)]
    void RequestWinchSetup(int requesterActorNr, int winchSlot)
    {
        Log.Detail(
            $"winch setup: Got request of winch setup from {requesterActorNr} for slot {winchSlot}"
        );
        if (vehicleInfo!.networkView!.IsMine && VehicleInfo.MayAnswer("winches", 60, 5))
            StartRoutine(WaitForWinch(winchSlot, NetworkView.Caller));
        else
            Log.Detail($"winch setup: not processing request, I am not the owner");
    }

    IEnumerator WaitForWinch(int winchSlot, int requesterActorNr)
    {
        double end = Clock.Time + 5;
        while (GetWinch(winchSlot) == null)
        {
            if (Clock.Time > end)
            {
                Log.Detail($"winch setup: no winch after waiting");
                yield break;
            }
            yield return null;
        }
        Winch winch = GetWinch(winchSlot)!;
        Log.Detail($"winch setup: target winch is {winch.Name}");
        if (
            RoomConnection.Current is not { Client.Room: { } room }
            || room.Find(requesterActorNr) is null
        )
        {
            Log.Detail($"winch setup: requester not found");
            yield break;
        }
        string path = GetPathToVehicleInfo(winch.GetInParents<WinchRef>(true)!.Object);
        NetworkView view = vehicleInfo!.networkView!;
        int id = winch.networkView.Living()?.viewId ?? 0;
        Log.Detail(
            $"winch setup: got target winch, requesting finish {requesterActorNr}, {view.viewId}, {id}, {winchSlot > 0}, {path}"
        );
        view.Call(Calls.FinishWinchSetup, requesterActorNr, view.viewId, id, winchSlot > 0, path);
    }

    /// <summary>Completes a winch: attaches it to its mount, and shows the model of the build's level.</summary>
    public void ContinueWinchSetup(WinchRef winchRef, bool rear, GameObject WObj)
    {
        Log.Detail($"Continuing winch setup for {vehicleInfo!.Name}");
        WObj.SetParent(winchRef.Object, true);
        Log.Detail($"winch setup: Set {WObj.Name}'s parent to {winchRef.Name}");
        GameObject place = winchRef.ModelPos.Living() ?? winchRef.Object;
        WObj.SetPose(place.Position, place.Rotation);
        ModelManager models = WObj.Get<ModelManager>()!;
        models.SelectPrimaryModel(Math.Max(Math.Min(winchLevel, 11), 1) - 1);
        if (winchRef.hangsLow)
            ModelTemplates.LoadOrStandIn("Winches/Bracket").Copy(WObj);
        foreach (GameObject part in WObj.Tree(true))
            part.Layer = winchRef.Object.Layer;
        Winch winch = WObj.GetOrAdd<Winch>();
        winch.WinchPos = winchRef.Object;
        winch.isRear = rear;
        winch.ToHideWhenWinchConnected = WObj.Find("Hook");
        if (!rear)
            PlaceFrontWinch(winchRef, winch);
        winch.SlackCurve = SharedCurves.WinchSlack;
        // In rooms the winch may be there before the vehicle's values are known; FitAxles passes them on then.
        if (Spec is { } known)
            winch.Fit(known.Winch);
        WObj.LocalScale = new Vector3(1 + 0.03f * winchLevel);
    }

    /// <summary>
    /// Returns the path of object names from the vehicle down to an object, by which other players' games find the same
    /// object.
    /// </summary>
    public static string GetPathToVehicleInfo(GameObject? startTransform)
    {
        if (startTransform == null)
            throw new ArgumentNullException(
                nameof(startTransform),
                "Start transform cannot be null"
            );
        List<string> names = [];
        for (GameObject? at = startTransform; at != null; at = at!.Parent)
        {
            if (at!.Get<VehicleInfo>() != null)
                return names.Count == 0 ? "." : string.Join('/', names);
            names.Insert(0, at.Name);
        }
        throw new InvalidOperationException(
            "No parent with VehicleInfo component found in the hierarchy"
        );
    }
}
