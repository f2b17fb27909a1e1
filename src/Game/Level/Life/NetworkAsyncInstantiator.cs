using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Makes things while a room runs, in all its games: they belong to the player whose game made them, follow it, and leave with him.
/// </summary>
public static class NetworkAsyncInstantiator
{
    /// <summary>The event that tells of a new thing. New vehicles have the same one, but come as a table instead of a list.</summary>
    public const byte SPAWN_EVENT_CODE = 100;

    /// <summary>Models that other players' games may ask for.</summary>
    static readonly string[] things = [RoadTraffic.Motorcycle, RoadTraffic.Plane];

    /// <summary>Metres from the level's middle beyond which nothing is made.</summary>
    const float Farthest = 20_000;

    /// <summary>Makes a thing here, and tells the room if there is one.</summary>
    public static GameObject Spawn(string path, Vector3 position, Quaternion rotation)
    {
        GameObject made = ModelTemplates.LoadOrStandIn(path).Copy(position, rotation);
        if (!MultiplayerManager.InRoom || RoomConnection.Current is not { Me: > 0 } way)
            return made;
        int viewId = way.AllocateViewId();
        Share(made, viewId, way.Me);
        MultiplayerManager.RaiseEvent(
            SPAWN_EVENT_CODE,
            new object?[] { path, position, rotation, viewId, way.Me },
            To.Others
        );
        return made;
    }

    /// <summary>Makes what another player's game has told of, when there is time for it. Whatever can't be is skipped.</summary>
    public static void OnSpawnEvent(int sender, object?[] data, RoomConnection way)
    {
        if (
            data is not [string path, Vector3 position, Quaternion rotation, int viewId, int owner]
            || owner != sender
            || !things.Contains(path)
            || !(position.Length() < Farthest)
            || !(rotation.LengthSquared() is > 0.9f and < 1.1f)
            || !NetworkView.IsFree(viewId, sender)
            || !way.Conduct.Allows(sender, "things", 4, 0.1)
        )
        {
            way.Conduct.Blame(sender, "a thing that can't be");
            return;
        }
        if (way.Conduct.HasRoomFor(sender, "things", 4, 0.1))
            way.Work.Ask((sender, path), () => Follow(sender, path, position, rotation, viewId));
    }

    static void Follow(int owner, string path, Vector3 position, Quaternion rotation, int viewId)
    {
        // Each player has one of a kind: a new one takes the place of the old.
        foreach (NetworkView old in NetworkView.All)
            if (old.creator == owner && old.Name == path)
                GameObject.Destroy(old.Object);
        if (!NetworkView.IsFree(viewId, owner))
            return;
        GameObject made = ModelTemplates.LoadOrStandIn(path).Copy(position, rotation);
        made.Name = path;
        // Its owner's game drives it; here it only goes where he says.
        foreach (Component part in made.Components)
            if (part is MotorbikeController or LiftForceGenerator or VehicleOptimization)
                part.Enabled = false;
        made.Get<RigidBody>()!.Kinematic = true;
        Share(made, viewId, owner);
        RoadTraffic.AddEngine(made);
        Log.Detail($"Async networked spawn complete: {made.Name}");
    }

    static void Share(GameObject made, int viewId, int owner)
    {
        NetworkView view = made.GetOrAdd<NetworkView>();
        (view.viewId, view.owner, view.creator) = (viewId, owner, owner);
        view.ownerName = RoomConnection.Current.Living()?.NameOf(owner) ?? "";
        view.ObservedComponents.Add(made.GetOrAdd<TransformSmoother>());
    }
}
