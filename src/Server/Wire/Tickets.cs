using System.Buffers.Binary;
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Server;

/// <summary>
/// Creates and checks signed texts: tickets that stand for an account, and challenges for a login. All servers of a cluster
/// share the secret.
/// </summary>
sealed class Tickets(byte[] secret, TimeProvider clock)
{
    static readonly TimeSpan ticketLasts = TimeSpan.FromHours(12);
    static readonly TimeSpan proofLasts = TimeSpan.FromMinutes(10);
    static readonly TimeSpan challengeLasts = TimeSpan.FromMinutes(1);

    /// <summary>Creates a ticket with which a machine can use an account, as long as the account has it in its list.</summary>
    /// <param name="key">The id of the machine's key.</param>
    public string For(string account, string key) =>
        Base64Url.EncodeToString(
            Seal("ticket", Encoding.UTF8.GetBytes($"{account} {key}"), ticketLasts)
        );

    /// <summary>The account and the machine that a ticket stands for; null if the ticket is false or too old.</summary>
    public (string Account, string Key)? VisitorOf(string ticket) =>
        Base64Url.IsValid(ticket)
        && Open("ticket", Base64Url.DecodeFromChars(ticket)) is { } content
        && Encoding.UTF8.GetString(content).Split(' ') is [var account, var key]
            ? (account, key)
            : null;

    /// <summary>
    /// A name for all players who share an address, so that they have one vote together. The address can't be found out from
    /// it. Empty for this machine.
    /// </summary>
    public string HouseholdOf(string origin) =>
        origin == ""
            ? ""
            : Convert.ToHexString(Sign("household", Encoding.UTF8.GetBytes(origin)), 0, 8);

    /// <summary>Creates a proof, valid for some minutes, that its owner has an identity at the external login provider.</summary>
    public string ForIdentity(string identity) =>
        Base64Url.EncodeToString(Seal("identity", Encoding.UTF8.GetBytes(identity), proofLasts));

    /// <summary>The identity that a proof stands for; null if the proof is false or too old.</summary>
    public string? IdentityOf(string proof) =>
        Base64Url.IsValid(proof)
        && Open("identity", Base64Url.DecodeFromChars(proof)) is { } identity
            ? Encoding.UTF8.GetString(identity)
            : null;

    public byte[] Challenge() =>
        Seal("challenge", RandomNumberGenerator.GetBytes(16), challengeLasts);

    public bool IsChallenge(byte[] challenge) => Open("challenge", challenge) != null;

    /// <summary>Signs content together with the time at which it expires. The result is expiry time, content and signature.</summary>
    byte[] Seal(string purpose, byte[] content, TimeSpan lasts)
    {
        byte[] end = new byte[sizeof(long)];
        BinaryPrimitives.WriteInt64LittleEndian(end, (clock.GetUtcNow() + lasts).Ticks);
        byte[] signed = [.. end, .. content];
        return [.. signed, .. Sign(purpose, signed)];
    }

    byte[]? Open(string purpose, byte[] text)
    {
        int length = text.Length - HMACSHA256.HashSizeInBytes;
        if (
            length < sizeof(long)
            || !CryptographicOperations.FixedTimeEquals(
                Sign(purpose, text[..length]),
                text.AsSpan(length)
            )
            || BinaryPrimitives.ReadInt64LittleEndian(text) < clock.GetUtcNow().Ticks
        )
            return null;
        return text[sizeof(long)..length];
    }

    byte[] Sign(string purpose, byte[] content) =>
        HMACSHA256.HashData(secret, (byte[])[.. Encoding.UTF8.GetBytes(purpose), 0, .. content]);
}
