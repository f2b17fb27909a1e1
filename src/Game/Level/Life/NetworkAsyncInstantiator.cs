using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Creates objects such as planes in the games of all players in an online room. Each object is controlled by the game that
/// created it, and removed when that player leaves.
/// </summary>
public static class NetworkAsyncInstantiator
{
    /// <summary>
    /// Code of the network event that announces a new object. New vehicles use the same code, but send their data as a table
    /// instead of a list.
    /// </summary>
    public const byte SPAWN_EVENT_CODE = 100;

    /// <summary>Models that this game accepts when another player's game announces a new object.</summary>
    static readonly string[] things = [RoadTraffic.Motorcycle, RoadTraffic.Plane];

    /// <summary>Distance in metres from the origin of the coordinates beyond which no object of another player is created.</summary>
    const float Farthest = 20_000;

    /// <summary>Creates an object in this game, and announces it to the other players if the game is in an online room.</summary>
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

    /// <summary>
    /// Handles another player's new object: queues its creation for a later frame, or ignores it if the data is invalid.
    /// </summary>
    public static void OnSpawnEvent(int sender, object?[] data, RoomConnection way)
    {
        if (
            data is not [string path, Vector3 position, Quaternion rotation, int viewId, int owner]
            || owner != sender
            // The game of the room's master creates the traffic for all.
            || way.Master > 0 && sender != way.Master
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
            way.Work.Ask(
                (sender, path),
                () => Follow(sender, path, position, rotation, viewId),
                sender
            );
    }

    static void Follow(int owner, string path, Vector3 position, Quaternion rotation, int viewId)
    {
        // Removes this player's earlier object with the same model, because he may only have one of each.
        foreach (NetworkView old in NetworkView.All)
            if (old.creator == owner && old.Name == path)
                GameObject.Destroy(old.Object);
        if (!NetworkView.IsFree(viewId, owner))
            return;
        GameObject made = ModelTemplates.LoadOrStandIn(path).Copy(position, rotation);
        made.Name = path;
        // Switches off the object's own controls, because it only follows the position sent by its owner's game.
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
        made.GetOrAdd<OthersThing>();
    }
}
