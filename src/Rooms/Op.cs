namespace Vostrane.Rooms;

/// <summary>
/// Type of a message between a player's game and the server, sent as its first value. The comments list the values that
/// follow.
/// </summary>
enum Op : byte
{
    // The values from here on are messages from a player to the server.

    /// <summary>Logs the player in. Values: version, public key, signed challenge, nickname, region.</summary>
    Hello,

    /// <summary>
    /// Keeps the connection alive and measures its delay. Values: the time on the player's clock, which the answer repeats,
    /// and the number of room messages that he has received.
    /// </summary>
    Ping,
    JoinLobby,

    /// <summary>Joins any matching room. Values: a filter, and the greatest number of players in the room.</summary>
    JoinRandom,

    /// <summary>Joins a room. Value: its name.</summary>
    Join,

    /// <summary>Creates a room. Values: its options and properties.</summary>
    Create,

    /// <summary>
    /// Returns the player to his room after the connection broke. Values: the room's name and properties, his number in it,
    /// and how many room messages he has received.
    /// </summary>
    Resume,

    /// <summary>Leaves the room. Value: whether the player may return within a short time.</summary>
    Leave,

    /// <summary>Changes properties of the room. Value: a table of the changes.</summary>
    SetProperties,

    /// <summary>Changes the player's nickname. Value: the new name.</summary>
    SetName,

    /// <summary>Sends an event to other players. Values: its code, how it is cached, the receivers, the packed content.</summary>
    Raise,

    /// <summary>Reports a player who keeps breaking the rules. Value: his number.</summary>
    Complain,

    /// <summary>
    /// Reports an offence of another player against this one, such as ramming, which is counted in his account. Values: his
    /// number and the name of the offence.
    /// </summary>
    Accuse,

    /// <summary>Mutes or unmutes another player's chat for this one. Values: his number, and whether he is muted.</summary>
    Mute,

    // The values from here on are messages from the server to a player.

    /// <summary>First message of every connection. Value: random bytes that the client must sign.</summary>
    Challenge,

    /// <summary>Confirms the login. Values: the name of the region, such as "eu", and the server's id.</summary>
    Welcome,

    /// <summary>
    /// Answers a ping. Values: the player's clock as sent with the ping, the server's clock, the numbers of rooms, of players
    /// and of players in rooms, and how many messages for his room the server has received from this player.
    /// </summary>
    Pong,

    /// <summary>Lists the lobby's rooms.</summary>
    RoomList,

    /// <summary>
    /// Confirms that the player has joined a room. Values: its options, properties, players and master, his own number, and
    /// the number at which he starts to count the room's messages.
    /// </summary>
    Joined,

    /// <summary>A request has failed. Value: the reason.</summary>
    Failed,

    /// <summary>
    /// The requested room is on another machine, to which the player then sends his request again. Value: its address.
    /// </summary>
    Elsewhere,

    /// <summary>
    /// Confirms that the player is back in his room. Values: the room's options, properties, players and master (the player
    /// whose game manages it), how many of the returning player's messages have arrived, and how many were sent to him.
    /// </summary>
    Resumed,
    Left,

    /// <summary>A player has entered the room. Values: his number, user id and nickname, and whether he is connected.</summary>
    PlayerEntered,
    PlayerChanged,

    /// <summary>A player has left the room for good. Value: his number.</summary>
    PlayerLeft,

    /// <summary>
    /// Another player's game now manages the room as its master, because the previous master has left or lost his connection.
    /// Value: the new master's player number.
    /// </summary>
    MasterChanged,

    /// <summary>Properties of the room have changed. Value: a table of the changes.</summary>
    PropertiesChanged,

    /// <summary>An event from a player. Values: the sender's number, the event's code, the packed content.</summary>
    Event,

    /// <summary>
    /// An event from a player that is soon outdated, so it is neither counted nor sent again. Values: as for <see
    /// cref="Event"/>.
    /// </summary>
    Momentary,
}
