namespace Vostrane.Rooms;

public enum DisconnectCause
{
    /// <summary>There is no server to connect to.</summary>
    ExceptionOnConnect,

    /// <summary>The server has stopped, and nobody runs another one.</summary>
    ServerTimeout,

    /// <summary>This game was away so long that its place is gone.</summary>
    ClientTimeout,
    DisconnectByClientLogic,
    CustomAuthenticationFailed,
}
