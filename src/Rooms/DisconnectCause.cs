namespace Vostrane.Rooms;

public enum DisconnectCause
{
    /// <summary>Connecting failed: no server was found.</summary>
    ExceptionOnConnect,

    /// <summary>The server has stopped, and no other one has taken over.</summary>
    ServerTimeout,

    /// <summary>The player was disconnected for so long that he was removed from the room.</summary>
    ClientTimeout,
    DisconnectByClientLogic,
    CustomAuthenticationFailed,
}
