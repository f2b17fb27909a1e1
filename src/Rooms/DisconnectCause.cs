namespace Vostrane.Rooms;

public enum DisconnectCause
{
    /// <summary>There is no server to connect to.</summary>
    ExceptionOnConnect,

    /// <summary>The server has stopped, and nobody runs another one.</summary>
    ServerTimeout,

    /// <summary>The player's place was given up, as he was away too long.</summary>
    ClientTimeout,
    DisconnectByClientLogic,
    CustomAuthenticationFailed,
}
