namespace Vostrane.Game;

/// <summary>The room that the player is in, if any.</summary>
[Order(-1900)]
public partial class MultiplayerManager : Component
{
    public static MultiplayerManager instance = null!;

    /// <summary>The game runs in a room.</summary>
    public bool isMultiplayer;

    /// <summary>The player's place in the room, -1 until he has one.</summary>
    public int mySlot = -1;

    /// <summary>The player's number and name in the room.</summary>
    public int myActor;
    public string myName = "";

    /// <summary>The player's vehicle, in whose name the room's chat is written.</summary>
    public VehicleInfo? registeredSender;

    // What the room allows: anybody to come in, and to ram others.
    public bool inPublicRoom;
    public bool inDerbyZone;

    /// <summary>The player is writing a message.</summary>
    public bool enteringMessage;
    public string chatHistory = "";

    /// <summary>Crates that the player has opened in this room.</summary>
    readonly HashSet<int> crateUids = [];

    /// <summary>The present room's figures; the connection keeps them up to date.</summary>
    public RoomFigures? Room { get; set; }

    protected override void OnCreated() => instance = this;

    /// <summary>In a room; false without a manager too.</summary>
    public static bool InRoom => instance != null && instance.isMultiplayer;

    /// <summary>Notes an opened crate. False if it was known.</summary>
    public bool AddCrateUid(int uid) => crateUids.Add(uid);
}
