namespace Vostrane.Backend;

/// <summary>A login over the network: the player proves that he owns a key by signing a challenge.</summary>
/// <param name="Challenge">Random bytes from the server, which the player signs.</param>
/// <param name="Machine">Name of the player's machine, shown in his list of machines.</param>
/// <param name="Country">The player's two-letter country code, if known.</param>
public sealed record LoginRequest(
    byte[] PublicKey,
    byte[] Challenge,
    byte[] Signature,
    string Machine,
    string Country
)
{
    /// <summary>A prefix for the signed bytes, so that the signature can't be used for anything else.</summary>
    public const string Purpose = "Vostrane account";

    /// <summary>
    /// The bytes that the player signs. They include the server's certificate, so a server can't use the signature to
    /// log in elsewhere.
    /// </summary>
    public static byte[] Signed(byte[] challenge, byte[] certificateHash) =>
        [.. challenge, .. certificateHash];
}

/// <summary>
/// The answer to a successful login. The game sends the ticket with every later call, to show that it is logged in.
/// </summary>
public sealed record LoginAnswer(string Ticket, LoginResult Who)
{
    /// <summary>
    /// Name of the HTTP header in which a server lists all servers of its cluster, itself first. "Machines" are servers here,
    /// not players' computers.
    /// </summary>
    public const string MachinesHeader = "Machines";
}
