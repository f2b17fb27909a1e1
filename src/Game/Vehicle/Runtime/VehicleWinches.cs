namespace Vostrane.Game;

/// <summary>The vehicle's own winches, and other vehicles' ropes attached to it.</summary>
public sealed partial class VehicleWinches : Component
{
    VehicleInfo vehicle = null!;

    protected override void OnCreated() => vehicle = Get<VehicleInfo>()!;

    /// <summary>Fitted winches, front ones first.</summary>
    public Winch[] Winches = [];

    /// <summary>Whether the driver is aiming one of them.</summary>
    public bool IsAimed { get; set; }

    /// <summary>Finds the vehicle's winches again after parts were changed.</summary>
    public void RefreshWinches()
    {
        List<Winch> found = Object.GetAllInChildren<Winch>();
        Winches = [.. found.Where(w => !w.isRear), .. found.Where(w => w.isRear)];
        foreach (Winch winch in Winches)
            vehicle.Materials.ApplySharedMaterials(
                winch.Object.GetAllInChildren<MeshRenderer>(true)
            );
        if (Get<SoundController>() is { Enabled: true } sound)
            sound.RecreateWinchSources();
    }

    public void ProcessWinching()
    {
        LoseHold(IsOutOfReach);
        if (vehicle.MyCarMpOnlineOnly())
            WatchTow();
        // At first, winchedOrWinching only says whether another vehicle's winch holds this one. The loop below also sets it
        // to true if one of this vehicle's own winches is in use.
        if (!vehicle.NotMyCar())
            vehicle.winchedOrWinching = vehicle.beingWinched;
        Winch? lead = null;
        foreach (Winch winch in Winches)
        {
            if (winch == null)
                continue;
            if (winch.isRear)
                FollowLead(winch, ref lead);
            winch.ProcessWinching(vehicle, vehicle.networkView);
        }
    }

    /// <summary>Lets further winches at the rear copy what the first rear winch does.</summary>
    static void FollowLead(Winch winch, ref Winch? lead)
    {
        winch.isCopyCat = lead != null;
        if (lead == null)
        {
            lead = winch;
            return;
        }
        winch.Follow(lead);
    }

    /// <summary>The winch at the front or rear end that the player controls.</summary>
    public Winch? GetWinch(bool rear)
    {
        Winch? found = null;
        foreach (Winch winch in Winches)
            if (winch != null && winch.isRear == rear)
            {
                found = winch;
                if (!winch.isCopyCat)
                    break;
            }
        return found;
    }

    public bool HasWinchTarget(bool rear)
    {
        foreach (Winch winch in Winches)
            if (winch != null && winch.isRear == rear && winch.hasWinchTarget)
                return true;
        return false;
    }

    public void DisconnectAllMyWinchesLocally()
    {
        foreach (Winch winch in Winches)
            if (winch != null)
                winch.Disconnect();
    }

    public void DisconnectMyWinchLocally(bool rear)
    {
        foreach (Winch winch in Winches)
            if (winch != null && winch.isRear == rear)
                winch.Disconnect();
    }

    /// <summary>
    /// Finds this vehicle's winch whose hook is attached to the given object, or to any part of the vehicle that the object
    /// belongs to; null if there is none.
    /// </summary>
    Winch? FindConnectedWinch(GameObject inputT)
    {
        VehicleInfo? wanted = inputT.GetInParents<VehicleInfo>(true);
        foreach (Winch winch in Winches)
            if (
                winch != null
                && winch.WinchTarget.Living() is { } target
                && (
                    target == inputT
                    || wanted != null && target.GetInParents<VehicleInfo>(true) == wanted
                )
            )
                return winch;
        return null;
    }

    public bool IsWinchConnectedToTransform(GameObject inputT) =>
        FindConnectedWinch(inputT) != null;
}
