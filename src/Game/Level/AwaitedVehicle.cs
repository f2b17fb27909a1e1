using System.Collections;

namespace Vostrane.Game;

/// <summary>Placeholder for another player's vehicle until its owner has told how it is built.</summary>
public sealed class AwaitedVehicle : Component
{
    public string netGuid = "";

    /// <summary>The vehicle's start place, and when it was there; 0 if it was there before this player.</summary>
    public ReportedWay.Report Start { get; set; }

    /// <summary>Seconds after which the owner is asked again, because his answer may have got lost among many others.</summary>
    const float Patience = 6;

    protected override void OnFirstFrame() => StartRoutine(Ask());

    IEnumerator Ask()
    {
        while (true)
        {
            // The vehicle's own player is asked, not somebody who may be carrying it.
            NetworkView view = Get<NetworkView>()!;
            view.Call(Calls.RequestPreset, view.creator, MultiplayerManager.instance.myActor);
            yield return Wait.RealSeconds(Patience);
        }
    }

    /// <summary>
    /// Called by the game of the vehicle's owner, with a description of how the vehicle is built. Creates the vehicle in
    /// place of this placeholder.
    /// </summary>
    [RemoteCall(Calls.ReceivePreset, By = Callers.Creator, IsHeavy = true)]
    public void ReceivePreset(byte[] compressed, string myname)
    {
        Log.Detail($"ReceivePreset {myname}");
        if (VehicleInfo.ReadRoomBuild(compressed) is not { } build)
            return;
        StopRoutine(making);
        making = StartRoutine(Make(build, compressed));
    }

    Routine? making;

    /// <summary>Creates the vehicle as soon as other threads have read its 3D models, which would take a whole frame here.</summary>
    IEnumerator Make(VehiclePreset build, byte[] compressed)
    {
        VehicleFactory.ReadAhead([build]);
        while (!VehicleFactory.IsRead(build))
            yield return null;
        if (VehicleSpawner.Current is not { } spawner)
            yield break;
        NetworkView view = Get<NetworkView>()!;
        (int id, int owner, int creator, string name) = (
            view.viewId,
            view.owner,
            view.creator,
            view.ownerName
        );
        view.viewId = 0;
        GameObject.Destroy(Object);
        spawner.SpawnOthersVehicle(
            build,
            Position,
            Rotation,
            vehicle =>
            {
                NetworkView own = vehicle.Object.GetOrAdd<NetworkView>();
                (own.viewId, own.owner, own.creator, own.ownerName) = (id, owner, creator, name);
                (vehicle.netGuid, vehicle.otherPlayersCar) = (netGuid, true);
                vehicle.RoomStart = Start;
                vehicle.lastBuild = compressed;
                // Uses the name known to the online room, because the one in the message could be forged.
                vehicle.myName = RoomNames.Plain(name);
            }
        );
    }
}
