namespace Vostrane.Backend;

/// <summary>A player's proof that he is the owner of a key.</summary>
/// <param name="Challenge">What the server gave him to sign.</param>
/// <param name="Machine">What the player's machine is called, for his list of machines.</param>
/// <param name="Country">The player's country in two letters, if it is known.</param>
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

/// <summary>The answer to a successful login. Its ticket is sent with every later call.</summary>
public sealed record LoginAnswer(string Ticket, LoginResult Who)
{
    /// <summary>The header of every answer that names all machines of a cluster, the one that answers first.</summary>
    public const string MachinesHeader = "Machines";
}
