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

    public string For(string account) =>
        Base64Url.EncodeToString(Seal("ticket", Encoding.UTF8.GetBytes(account), ticketLasts));

    /// <summary>The account that a ticket stands for; null if the ticket is false or too old.</summary>
    public string? AccountOf(string ticket) =>
        Base64Url.IsValid(ticket)
        && Open("ticket", Base64Url.DecodeFromChars(ticket)) is { } account
            ? Encoding.UTF8.GetString(account)
            : null;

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
