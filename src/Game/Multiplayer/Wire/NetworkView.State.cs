namespace Vostrane.Game;

/// <summary>State of an object, which its owner sends to the other players all the time.</summary>
public sealed partial class NetworkView
{
    /// <summary>
    /// Gives the level's shared objects the same ids in all games of the room. Call this when the level is complete, but
    /// nothing has moved yet.
    /// </summary>
    internal static void NumberThings()
    {
        IEnumerable<GameObject> lanes = GameObject
            .FindAll<DragLaneManager>(true)
            .Select(static lane => lane.Object);
        IEnumerable<GameObject> towables = GameObject
            .FindAll<VehicleOptimization>(true)
            .Select(static thing => thing.Object);
        int id = 0;
        foreach (
            GameObject thing in lanes
                .Concat(towables)
                .Concat(GameObject.FindAll<DeerManager>(true).Select(static herd => herd.Object))
                .Concat(
                    GameObject.FindAll<SyncedTrafficSignal>(true).Select(static lamp => lamp.Object)
                )
                .OrderBy(static o => o.Name, StringComparer.Ordinal)
                .ThenBy(static o => o.Position.X)
                .ThenBy(static o => o.Position.Z)
                .ToArray()
        )
        {
            NetworkView view = thing.GetOrAdd<NetworkView>();
            view.viewId = ++id;
            if (thing.Get<DeerManager>() is { } herd)
                view.ObservedComponents.Add(herd);
            if (thing.Get<SyncedTrafficSignal>() is { } signal)
                view.ObservedComponents.Add(signal);
            if (thing.Get<RigidBody>() is null)
                continue;
            view.ObservedComponents.Add(thing.GetOrAdd<TransformSmoother>());
            thing.GetOrAdd<OthersThing>();
        }
    }

    /// <summary>The current state: name and values of each observed component.</summary>
    internal object?[] Write()
    {
        Forget();
        object?[] state = new object?[2 * ObservedComponents.Count];
        for (int i = 0; i < ObservedComponents.Count; i++)
        {
            RoomStream stream = new();
            ObservedComponents[i].Serialize(stream);
            state[2 * i] = ObservedComponents[i].GetType().Name;
            state[2 * i + 1] = stream.Values;
        }
        return state;
    }

    /// <summary>
    /// Applies the state that the owner sent. Components that only one of the two games has are skipped, so that the others
    /// still get their own values.
    /// </summary>
    internal void Read(ReadOnlySpan<object?> state)
    {
        Forget();
        int from = 0;
        for (int i = 0; i + 1 < state.Length; i += 2)
        {
            if (state[i] is not string name || state[i + 1] is not object?[] values)
                return;
            int at = ObservedComponents.FindIndex(from, o => o.GetType().Name == name);
            if (at < 0)
                continue;
            // The player who carries this vehicle only moves it. He can't break its wheels or change how it steers.
            if (creator == 0 || creator != Membership.Me || name == nameof(TransformSmoother))
                ObservedComponents[at].Serialize(new RoomStream(values));
            from = at + 1;
        }
    }

    void Forget() =>
        ObservedComponents.RemoveAll(static observed => observed is Component part && part == null);
}
