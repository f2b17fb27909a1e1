namespace Vostrane.Rooms;

/// <summary>Describes which server a player's game should connect to.</summary>
/// <param name="Known">
/// Ids of the servers that the player has been connected to. They are needed if no server is found, so that his own game
/// starts one: it only trusts saved rooms that one of these servers has signed.
/// </param>
/// <param name="Machine">
/// Address of the machine that has the player's room, if a server has named it; empty if any machine will do.
/// </param>
public sealed record Destination(IReadOnlyCollection<string> Known, string Machine)
{
    /// <summary>Addresses of servers that didn't let the player in or didn't answer. Others are tried first.</summary>
    public IReadOnlyCollection<string> Shunned { get; init; } = [];
}
