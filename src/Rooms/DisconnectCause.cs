namespace Vostrane.Rooms;

public enum DisconnectCause
{
    /// <summary>Connecting failed: no server was found.</summary>
    ExceptionOnConnect,

    /// <summary>The server has stopped, and nobody runs another one.</summary>
    ServerTimeout,

    /// <summary>The player's place was given up, as he was away too long.</summary>
    ClientTimeout,
    DisconnectByClientLogic,
    CustomAuthenticationFailed,
}
