using System.Collections;
using System.Globalization;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Vehicles in a multiplayer room: announces the player's own vehicle to the others, and creates copies of theirs.</summary>
public partial class VehicleSpawner
{
    /// <summary>Code of the network event that announces a new vehicle or the removal of one.</summary>
    const byte SpawnEvent = 100;

    /// <summary>Greatest distance in metres from the origin of the coordinates at which another player's vehicle may start.</summary>
    const float FarthestStart = 20_000;

    /// <summary>Ids of the vehicles that this player has announced.</summary>
    List<string>? mySpawnedGuids;

    protected override void OnEnabled() =>
        MultiplayerManager.instance.Living()?.EventReceived += OnEvent;

    protected override void OnDisabled() =>
        MultiplayerManager.instance.Living()?.EventReceived -= OnEvent;

    /// <summary>Path that stands for a vehicle's model and body variant in room messages, such as "Vehicles/3_1".</summary>
    static string TemplatePath(VehiclePreset build) =>
        build.auxValues[AuxIndex.Variant] == 0
            ? $"Vehicles/{build.modelId}"
            : $"Vehicles/{build.modelId}_{build.auxValues[AuxIndex.Variant]}";

    /// <summary>
    /// Whether a path from a message names one of the game's own vehicles. No other file can be loaded through messages.
    /// </summary>
    static bool IsTemplatePath(string path)
    {
        string[] parts = path.StartsWith("Vehicles/") ? path["Vehicles/".Length..].Split('_') : [];
        return parts.Length is 1 or 2
            && IsBelow(parts[0], DefaultAttachmentData.defaultRim.Length, out int model)
            && (
                parts.Length == 1
                || IsBelow(parts[1], DefaultAttachmentData.amountOfVariants[model], out _)
            );

        static bool IsBelow(string digits, int end, out int number) =>
            int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out number)
            && number < end;
    }

    /// <summary>Waits until the player has a slot in the room, then creates his vehicle and announces it to the others.</summary>
    IEnumerator SpawnNetworkedVehicle(VehiclePreset build)
    {
        MultiplayerManager room = MultiplayerManager.instance;
        VehicleFactory.ReadAhead([build]);
        while (room.Places.mySlot == -1)
            yield return null;
        if (RoomConnection.Current is not { } way)
            yield break;
        int viewId = way.AllocateViewId();
        string id = Guid.NewGuid().ToString();
        (mySpawnedGuids ??= []).Add(id);
        PlayerVehicle.StartPlace = SlotPlace(room.Places.mySlot);
        GameObject? vehicle = LoadCar(
            build,
            PlayerVehicle.StartPlace.Position,
            PlayerVehicle.StartPlace.Rotation,
            false,
            made =>
            {
                made.netGuid = id;
                NetworkView view = made.Object.GetOrAdd<NetworkView>();
                (view.viewId, view.ownerName) = (viewId, way.NameOf(way.Me));
                view.owner = view.creator = way.Me;
            }
        );
        yield return null;
        OnCarSpawned(vehicle, build);
        if (vehicle == null)
            yield break;
        Log.Detail($"Raising event {SpawnEvent} {id}");
        MultiplayerManager.RaiseEvent(
            SpawnEvent,
            new Dictionary<string, object?>
            {
                ["oid"] = id,
                ["path"] = TemplatePath(build),
                ["pos"] = Position,
                ["rot"] = Rotation,
                ["viewID"] = viewId,
                ["ownerActor"] = way.Me,
            },
            To.Others,
            Caching.Keep
        );
    }

    /// <summary>Start point of the player with this slot in the room.</summary>
    GameObject SlotPlace(int slot)
    {
        GameObject[] places = GameObject.FindFirst<SpawnLocationManager>() is { } known
            ? known.spawnLocations
            : [];
        return (uint)slot < (uint)places.Length ? places[slot] : Object;
    }

    void OnEvent(int sender, byte code, object? content)
    {
        if (code != SpawnEvent || content is not Dictionary<string, object?> data)
            return;
        if (data.ContainsKey("path"))
        {
            Conduct conduct = RoomConnection.Current!.Conduct;
            if (!conduct.Allows(sender, "vehicles", 8, 0.5))
                conduct.Blame(sender, "so many vehicles");
            // Everybody gets his first vehicle, however many other newcomers want one.
            else if (
                conduct.Allows(sender, "a first vehicle", 1, 0)
                || conduct.HasRoomFor(sender, "vehicles", 8, 0.5)
            )
                SpawnVehicleFromNetworkEvent(sender, data);
        }
        else if (data.GetValueOrDefault("oid") is string gone)
            mySpawnedGuids?.Remove(gone);
    }

    /// <summary>
    /// Creates a placeholder for another player's new vehicle, which is built as soon as its parts and colours have arrived.
    /// Messages that name no vehicle, or somebody else's, are ignored.
    /// </summary>
    void SpawnVehicleFromNetworkEvent(int sender, Dictionary<string, object?> data)
    {
        if (
            data.GetValueOrDefault("path") is not string path
            || data.GetValueOrDefault("pos") is not Vector3 place
            || data.GetValueOrDefault("rot") is not Quaternion rotation
            || data.GetValueOrDefault("viewID") is not int viewId
            || data.GetValueOrDefault("ownerActor") is not int owner
            || data.GetValueOrDefault("oid") is not string id
            || owner != sender
            || !NetworkView.IsFree(viewId, sender)
            || !IsTemplatePath(path)
            || !(place.Length() < FarthestStart)
            || !(rotation.LengthSquared() is > 0.9f and < 1.1f)
        )
        {
            RoomConnection.Current!.Conduct.Blame(sender, "a vehicle that can't be");
            return;
        }
        // Removes the sender's old vehicle, as each player drives only one.
        foreach (NetworkView old in NetworkView.All)
            if (
                old.creator == sender
                && (old.Get<VehicleInfo>() ?? (Component?)old.Get<AwaitedVehicle>()) != null
            )
                GameObject.Destroy(old.Object);
        GameObject awaited = new("Awaited vehicle");
        awaited.SetPose(place, rotation);
        NetworkView view = awaited.Add<NetworkView>();
        view.viewId = viewId;
        view.owner = view.creator = sender;
        view.ownerName = RoomConnection.Current!.NameOf(sender);
        AwaitedVehicle vehicle = awaited.Add<AwaitedVehicle>();
        vehicle.netGuid = id;
        RoomConnection room = RoomConnection.Current!;
        // Every vehicle starts at the place that belongs to its player's slot, whatever the message says.
        int slot = MultiplayerManager.instance.Places.GetSlotForActor(sender);
        vehicle.Start = new(
            room.IsCatchingUp ? 0 : room.Time,
            SlotPlace(slot).Position,
            Vector3.Zero
        );
    }

    /// <summary>Creates a vehicle that another player drives, with the model, parts and colours that his game has sent.</summary>
    public void SpawnOthersVehicle(
        VehiclePreset build,
        Vector3 position,
        Quaternion rotation,
        Action<VehicleInfo> prepare
    )
    {
        int mine = index;
        LoadCar(build, position, rotation, false, prepare);
        index = mine;
    }

    /// <summary>Removes one of the player's vehicles from the room.</summary>
    void DestroyNetworkedVehicle(VehicleInfo vehicle)
    {
        MultiplayerManager.RaiseEvent(
            SpawnEvent,
            new Dictionary<string, object?> { ["oid"] = vehicle.netGuid },
            To.Others,
            Caching.Forget
        );
        vehicle.networkView!.DestroyForRoom();
    }
}
