using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>
/// A player's identity: a key pair. Other players know him by the public key; only he has the private one, so nobody
/// can log in as him.
/// </summary>
public sealed class PlayerKey
{
    const int ChallengeSize = 32;

    /// <summary>Prefix of everything signed for a room server, so that the signature is invalid for other purposes.</summary>
    const string Rooms = "Vostrane rooms";

    static byte[] Signed(string purpose, byte[] content) =>
        [.. Encoding.UTF8.GetBytes(purpose), .. content];

    readonly ECDsa key;

    PlayerKey(ECDsa key) => this.key = key;

    public static PlayerKey Create() => new(ECDsa.Create(ECCurve.NamedCurves.nistP256));

    /// <summary>Reads a key from text; null if it is invalid.</summary>
    public static PlayerKey? Read(string text)
    {
        ECDsa key = ECDsa.Create();
        try
        {
            key.ImportPkcs8PrivateKey(Convert.FromBase64String(text), out _);
            return new PlayerKey(key);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            key.Dispose();
            return null;
        }
    }

    /// <summary>The whole key including its private half, which must never leave the player's machine.</summary>
    public string Secret => Convert.ToBase64String(key.ExportPkcs8PrivateKey());

    /// <summary>The public half of the key, with which others can check the player's signatures.</summary>
    public byte[] Public => key.ExportSubjectPublicKeyInfo();

    /// <summary>Short id of the public key, by which others identify the player.</summary>
    public string Id => IdOf(Public);

    static string IdOf(byte[] publicKey) => Convert.ToHexString(SHA256.HashData(publicKey), 0, 16);

    internal static byte[] NewChallenge() => RandomNumberGenerator.GetBytes(ChallengeSize);

    /// <summary>Signs a server's challenge.</summary>
    /// <param name="server">
    /// Address of the server, so that a false one can't pass the login on to the true one; empty if that isn't known.
    /// </param>
    internal byte[] Sign(byte[] challenge, string server = "") =>
        Sign(Rooms, [.. challenge, .. Encoding.UTF8.GetBytes(server)]);

    /// <summary>Signs content for a purpose; the signature is invalid for any other purpose.</summary>
    public byte[] Sign(string purpose, byte[] content) =>
        key.SignData(Signed(purpose, content), HashAlgorithmName.SHA256);

    /// <summary>
    /// The id of the player who has signed the challenge; null if the signature doesn't match the key. Players who don't know
    /// the server's address sign the challenge alone.
    /// </summary>
    internal static string? Identify(
        byte[] publicKey,
        byte[] challenge,
        string server,
        byte[] signature
    ) =>
        Identify(Rooms, challenge, publicKey, signature)
        ?? (
            server.Length == 0
                ? null
                : Identify(
                    Rooms,
                    [.. challenge, .. Encoding.UTF8.GetBytes(server)],
                    publicKey,
                    signature
                )
        );

    /// <summary>
    /// Checks who signed the content: returns the id of the key's owner, or null if the signature doesn't match. The
    /// purpose is signed too, so that a signature made for one thing isn't valid for another.
    /// </summary>
    public static string? Identify(
        string purpose,
        byte[] content,
        byte[] publicKey,
        byte[] signature
    )
    {
        using ECDsa his = ECDsa.Create();
        try
        {
            his.ImportSubjectPublicKeyInfo(publicKey, out int read);
            return
                read == publicKey.Length
                && his.KeySize == 256
                && his.VerifyData(Signed(purpose, content), signature, HashAlgorithmName.SHA256)
                ? IdOf(publicKey)
                : null;
        }
        catch (CryptographicException)
        {
            return null;
        }
    }
}
