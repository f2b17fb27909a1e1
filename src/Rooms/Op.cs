namespace Vostrane.Rooms;

/// <summary>The first value of a message between a player's game and the server; the others follow in the order told here.</summary>
enum Op : byte
{
    // Messages from a player to the server:

    /// <summary>Version, public key, signed challenge, nickname, region.</summary>
    Hello,

    /// <summary>The player's clock, which comes back; the number of the room's messages that he has received.</summary>
    Ping,
    JoinLobby,

    /// <summary>Filter, maximum players.</summary>
    JoinRandom,

    /// <summary>Name.</summary>
    Join,

    /// <summary>Options and properties of a new room.</summary>
    Create,

    /// <summary>Name and properties of the room in which the player was when the connection broke, his number there, and how many of its messages he has received.</summary>
    Resume,

    /// <summary>Whether his place is kept for a while.</summary>
    Leave,

    /// <summary>A table of changes.</summary>
    SetProperties,

    /// <summary>Nickname.</summary>
    SetName,

    /// <summary>Code, cache, whom, packed content.</summary>
    Raise,

    /// <summary>Reports a player who breaks the rules all the time, by his number.</summary>
    Complain,

    /// <summary>Reports what another player has done to this one: his number, the offence.</summary>
    Accuse,

    /// <summary>A player's number, and whether this one wants to hear nothing of him.</summary>
    Mute,

    // Messages from the server to a player:

    /// <summary>Random bytes for the client to sign: the first message to every connection.</summary>
    Challenge,

    /// <summary>Region, the server's id: the player is known now.</summary>
    Welcome,

    /// <summary>The player's clock, the server's, rooms, players, players in rooms; how many of his messages to the room have arrived.</summary>
    Pong,

    /// <summary>List of the lobby's rooms.</summary>
    RoomList,

    /// <summary>The room's name, options, properties and players, which of them this one is, and the number of the first message.</summary>
    Joined,

    /// <summary>A request failed, with the reason.</summary>
    Failed,

    /// <summary>The room that the player has asked for is on another machine: its address. The player asks again there.</summary>
    Elsewhere,

    /// <summary>
    /// The place in the room is taken again, with the players and properties as they are now, the number of the player's messages that
    /// have arrived and of those that he has been sent.
    /// </summary>
    Resumed,
    Left,

    /// <summary>Number, user id, nickname, active.</summary>
    PlayerEntered,
    PlayerChanged,

    /// <summary>A player has left for good; with his number.</summary>
    PlayerLeft,

    /// <summary>Number of the player who is the room's master now.</summary>
    MasterChanged,

    /// <summary>A table of changes.</summary>
    PropertiesChanged,

    /// <summary>Sender, code, packed content.</summary>
    Event,

    /// <summary>An event that is worthless a moment later: neither counted nor sent again.</summary>
    Momentary,
}
