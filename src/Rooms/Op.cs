namespace Vostrane.Rooms;

/// <summary>
/// Type of a message between a player's game and the server, sent as its first value. The comments list the values that
/// follow.
/// </summary>
enum Op : byte
{
    // Messages from a player to the server:

    /// <summary>Logs the player in: version, public key, signed challenge, nickname, region.</summary>
    Hello,

    /// <summary>
    /// Keeps the connection alive: the player's clock, which is sent back, and the number of room messages that he has
    /// received.
    /// </summary>
    Ping,
    JoinLobby,

    /// <summary>Joins any matching room: filter, size of the room.</summary>
    JoinRandom,

    /// <summary>Joins a room: its name.</summary>
    Join,

    /// <summary>Creates a room: its options and properties.</summary>
    Create,

    /// <summary>
    /// Returns to a room after the connection broke: the room's name and properties, the player's number there, and how many
    /// room messages he has received.
    /// </summary>
    Resume,

    /// <summary>Leaves the room: whether the player may return within a short time.</summary>
    Leave,

    /// <summary>Changes properties of the room: a table of the changes.</summary>
    SetProperties,

    /// <summary>Changes the player's nickname: the new name.</summary>
    SetName,

    /// <summary>Sends an event to other players: its code, how it is cached, the receivers, the packed content.</summary>
    Raise,

    /// <summary>Reports a player who keeps breaking the rules: his number.</summary>
    Complain,

    /// <summary>Reports what another player has done to this one: his number, the offence.</summary>
    Accuse,

    /// <summary>Mutes or unmutes a player's chat: his number, and whether he is muted.</summary>
    Mute,

    // Messages from the server to a player:

    /// <summary>First message of every connection: random bytes that the client must sign.</summary>
    Challenge,

    /// <summary>Confirms the login: region, the server's id.</summary>
    Welcome,

    /// <summary>
    /// Answers a ping: the player's clock, the server's clock, number of rooms, players and players in rooms, and how many of
    /// his room messages have arrived.
    /// </summary>
    Pong,

    /// <summary>Lists the lobby's rooms.</summary>
    RoomList,

    /// <summary>
    /// Confirms that the player has joined a room: its name, options, properties and players, his own number, and the number
    /// of the first message.
    /// </summary>
    Joined,

    /// <summary>A request has failed: the reason.</summary>
    Failed,

    /// <summary>The requested room is on another machine: its address, to which the player then sends his request again.</summary>
    Elsewhere,

    /// <summary>
    /// Confirms that the player is back in his room: its current players and properties, how many of his messages have
    /// arrived, and how many were sent to him.
    /// </summary>
    Resumed,
    Left,

    /// <summary>A player has entered the room: number, user id, nickname, whether he is connected.</summary>
    PlayerEntered,
    PlayerChanged,

    /// <summary>A player has left the room for good: his number.</summary>
    PlayerLeft,

    /// <summary>The room has a new master: his player number.</summary>
    MasterChanged,

    /// <summary>Properties of the room have changed: a table of the changes.</summary>
    PropertiesChanged,

    /// <summary>An event from a player: sender, code, packed content.</summary>
    Event,

    /// <summary>An event that is soon outdated, so it is neither counted nor sent again.</summary>
    Momentary,
}
