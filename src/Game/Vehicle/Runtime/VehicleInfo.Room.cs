using System.Collections;
using System.Text;
using System.Text.Json;

namespace Vostrane.Game;

/// <summary>Ownership of a vehicle in multiplayer, and how its build reaches the other players.</summary>
public partial class VehicleInfo
{
    /// <summary>
    /// Limits for a vehicle's build as received from another player: unpacked size in bytes, and length of the number plate's
    /// text.
    /// </summary>
    const int LongestBuild = 1 << 18;
    const int LongestPlate = 40;

    public NetworkView? networkView;

    /// <summary>Moves the copy of another player's vehicle smoothly along its received path.</summary>
    public TransformSmoother? smoother { get; private set; }

    /// <summary>
    /// Keeps the player's own vehicle in its place while it is parked in multiplayer, so that others can't push it away; null
    /// on other players' vehicles.
    /// </summary>
    public ParkedTruck? Parked { get; private set; }

    /// <summary>
    /// Keeps this copy of another player's vehicle out of the level while it shouldn't be there; null on the player's own
    /// vehicle.
    /// </summary>
    public Presence? Presence { get; private set; }

    /// <summary>Lets this copy of another player's vehicle pass through others; null on the player's own vehicle.</summary>
    public VehicleOverlap? Overlap { get; private set; }

    /// <summary>Where and when another player's vehicle started in the room; null if that isn't known.</summary>
    public ReportedWay.Report? RoomStart { get; set; }

    /// <summary>Whether this player has muted the vehicle's driver.</summary>
    internal bool IsMuted => Rooms.Blocks.isActorIdBlocked(networkView!.creator);

    /// <summary>Protects the player's own vehicle from players who ram or block it; null on other players' vehicles.</summary>
    public RamGuard? Guard { get; private set; }

    /// <summary>Id under which the vehicle is announced to the other players in the room, and later removed for them.</summary>
    public string netGuid = "";

    /// <summary>Driver's name in the room.</summary>
    public string myName
    {
        get;
        set
        {
            field = value;
            if (NameTag != null)
                NameTag!.Refresh(value);
        }
    } = "";

    /// <summary>Name tag above the vehicle, which other players see.</summary>
    public LookAtCameraNametag? NameTag;

    /// <summary>True if another player drives the vehicle.</summary>
    public bool otherPlayersCar;

    /// <summary>True once the vehicle is fully set up for multiplayer.</summary>
    public bool mpInited { get; private set; }

    /// <summary>The build as last sent or received, so that an unchanged build isn't processed again.</summary>
    internal byte[] lastBuild = [];

    /// <summary>Whether another player or the computer drives the vehicle.</summary>
    public bool NotMyCar() => aiCar || !MySim();

    /// <summary>Whether this player's own game calculates the vehicle's physics.</summary>
    public bool MySim() => !Membership.InRoom || networkView!.IsMine;

    /// <summary>
    /// Whether the vehicle belongs to this player. False for one that his game only simulates for a while, such as a vehicle
    /// that he tows.
    /// </summary>
    public bool MyCarMp() => !Membership.InRoom || MyCarMpOnlineOnly();

    public bool MyCarMpOnlineOnly() =>
        Membership.InRoom && networkView!.IsMine && networkView.creator == networkView.owner;

    /// <summary>Whether the game that carries this vehicle reports it at a position that isn't on its carrier.</summary>
    internal bool IsLedAstray(Vector3 place) => drivetrain.Living()?.IsLedAstray(place) == true;

    /// <summary>
    /// The place at which this player's vehicle stands on another player's one, and that one's body; null if none carries it.
    /// </summary>
    internal (GameObject Bed, RigidBody Carrier)? PlaceOnCarrier =>
        drivetrain.Living()?.PlaceOnCarrier;

    /// <summary>Selects the components of this vehicle whose state is sent to the other players all the time.</summary>
    void Observe()
    {
        smoother = Object.GetOrAdd<TransformSmoother>();
        Object.GetOrAdd<FelledTrees>();
        networkView!.ObservedComponents.AddRange([smoother, this]);
        if (Get<CarController>() is { } controller)
            networkView.ObservedComponents.Add(controller);
        if (drivetrain != null)
            networkView.ObservedComponents.Add(drivetrain!);
    }

    /// <summary>Sets the vehicle up for multiplayer; the player's own vehicle is announced to the others.</summary>
    void JoinRoom()
    {
        Observe();
        SetLayer();
        WaiterForLayer ??= StartRoutine(WaitForLayer());
        MultiplayerManager room = MultiplayerManager.instance;
        // A vehicle that belongs to somebody else counts as another player's even while this player's game simulates it, for
        // instance because he tows it.
        otherPlayersCar = !MyCarMpOnlineOnly();
        if (otherPlayersCar)
        {
            myBody!.UseGravity = true;
            Overlap = Object.GetOrAdd<VehicleOverlap>();
            if (networkView!.creator != Membership.Me)
            {
                Presence = Object.GetOrAdd<Presence>();
                Get<DrawingGroup>()?.LeavesSightFree = true;
            }
            mpInited = true;
            return;
        }
        Parked = Object.GetOrAdd<ParkedTruck>();
        Guard = Object.GetOrAdd<RamGuard>();
        room.registeredSender = this;
        myName = room.Naming.myName;
        TellRoom("<color=yellow>INFO", " has joined the game</color>");
        networkView!.Call(Calls.RequestMuteList, NetworkView.Targets.Others, room.myActor);
        SendGhostMode();
    }

    /// <summary>The build as text for other players, without values that are the same in an empty build.</summary>
    string GetPresetJson() => BuildJson.WriteShort(vehiclePreset!.ForFile());

    public byte[] GetPresetJsonCompressed() =>
        Zlib.Compress(Encoding.UTF8.GetBytes(GetPresetJson()));

    /// <summary>Reads a build received from another player and corrects invalid values; null if it isn't a valid build.</summary>
    internal static VehiclePreset? ReadRoomBuild(byte[] compressed)
    {
        try
        {
            if (
                BuildJson.Read(Zlib.Decompress(compressed, LongestBuild))
                is not { IsKnownModel: true } build
            )
                return null;
            Tame(build);
            return build;
        }
        catch (Exception e) when (e is JsonException or InvalidDataException)
        {
            Log.Warning($"A build from the room can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Corrects invalid values in another player's build, and shortens whatever is too long.</summary>
    internal static void Tame(VehiclePreset build)
    {
        string name = RoomNames.Plain(RoomWords.SanitizeString(build.vehicleName ?? ""));
        build.Rename(name[..Math.Min(name.Length, LongestPlate)]);
        build.Tame();
        foreach (WrapLayerInfo? layer in build.wrapLayers ?? [])
            if (layer?.text is { } text)
                layer.text = RoomWords.SanitizeString(text);
    }

    /// <summary>Answers another player's request for this vehicle's build.</summary>
    [RemoteCall(Calls.RequestPreset, By = Callers.Anyone, AtOnce = 10, PerSecond = 0.2f)]
    public void RequestPreset(int requesterActor)
    {
        string who = MultiplayerManager.instance.FindPlayer(NetworkView.Caller)?.Name ?? "";
        Log.Detail($"[Preset] RequestPreset FOR {who} (BY: {requesterActor})");
        if (networkView!.creator == Membership.Me)
            RoomConnection
                .Current.Living()
                ?.Work.Ask((this, nameof(SendPreset)), SendPreset, Membership.Me);
    }

    /// <summary>
    /// Sends the build to all players with one message, however many have requested it. The server limits how much each
    /// player may send, and his chat messages must still fit.
    /// </summary>
    void SendPreset()
    {
        // A build with many wraps is long, and strangers may ask for it all the time. Whoever has asked gets it a little later.
        if (!MayAnswer("builds", 6, 0.3))
        {
            RoomConnection
                .Current.Living()
                ?.Work.Ask((this, nameof(SendPreset)), SendPreset, Membership.Me);
            return;
        }
        networkView
            .Living()
            ?.Call(
                Calls.ReceivePreset,
                NetworkView.Targets.Others,
                GetPresetJsonCompressed(),
                NameForOthers()
            );
    }

    string NameForOthers() => (myName = MultiplayerManager.instance.Naming.myName) + "@";

    [RemoteCall(Calls.ReceivePreset, By = Callers.Creator, IsHeavy = true)]
    void ReceivePreset(byte[] compressed, string myname)
    {
        // Not the name of who has the vehicle at present: it may have been given to somebody else.
        myName = RoomNames.Plain(
            Rooms.FindPlayer(networkView!.creator)?.Name ?? networkView.ownerName
        );
        ReceivePresetRefresh(compressed);
    }

    /// <summary>Sends the changed build to the other players, if this is the player's own vehicle.</summary>
    public void SendPresetRefresh()
    {
        if (!MyCarMpOnlineOnly() || vehiclePreset is null)
            return;
        byte[] build = GetPresetJsonCompressed();
        if (build.AsSpan().SequenceEqual(lastBuild))
            return;
        lastBuild = build;
        networkView!.Call(Calls.ReceivePresetRefresh, NetworkView.Targets.Others, build);
    }

    /// <summary>Applies the build to this copy of another player's vehicle after its owner has changed it.</summary>
    [RemoteCall(Calls.ReceivePresetRefresh, By = Callers.Creator, IsHeavy = true)]
    public void ReceivePresetRefresh(byte[] compressed)
    {
        if (!mpInited || compressed.AsSpan().SequenceEqual(lastBuild))
            return;
        Log.Detail($"ReceivePresetRefresh");
        if (ReadRoomBuild(compressed) is not { } build || build.modelId != vehiclePreset!.modelId)
            return;
        lastBuild = compressed;
        StartRoutine(Change(build, compressed));
    }

    /// <summary>
    /// Changes the vehicle as soon as other threads have read the 3D models of its new parts, which would take a whole frame
    /// here.
    /// </summary>
    IEnumerator Change(VehiclePreset build, byte[] compressed)
    {
        VehicleFactory.ReadAhead([build]);
        while (!VehicleFactory.IsRead(build))
            yield return null;
        if (lastBuild != compressed)
            yield break;
        Take(build);
        carUpgrader!.Refresh();
        Get<WheelManager>().Living()?.ResetWheelsFromPreset(build, null);
        attachmentManager.Living()?.LoadInstalledAttachments();
        Paint.PaintFromPresetColors(build);
        Paint.SetPlate();
        // The vehicle may now have larger wheels that reach into a vehicle beside it. So it is treated as if it had just
        // appeared there: the two pass through each other instead of being flung apart.
        smoother.Living()?.Way.Reappear();
    }
}
