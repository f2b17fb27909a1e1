using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// The server's identity for players: its certificate, the secret that signs login tickets, and the key that signs room
/// records. It is created at the first start and shared by all machines of a cluster.
/// </summary>
sealed record Identity(X509Certificate2 Certificate, byte[] Secret, PlayerKey RoomKey)
{
    /// <summary>The identity as saved in the database.</summary>
    sealed record Stored(byte[] Certificate, byte[] Secret);

    public byte[] CertificateHash => SHA256.HashData(Certificate.RawData);

    public static async Task<Identity> Open(Database database)
    {
        Stored made = new(MakeCertificate(), RandomNumberGenerator.GetBytes(32));
        // If two machines start at the same moment, only the first one's identity is stored: the other's insert does nothing.
        // Both then use the stored one, which is read below.
        await database.Do(
            "insert into things values('identity', '', 1, @value) on conflict (kind, id) do nothing",
            ("value", JsonSerializer.Serialize(made))
        );
        Stored known = await database.Ask(
            "select value from things where kind = 'identity'",
            static row =>
                row.Read()
                    ? JsonSerializer.Deserialize<Stored>(row.GetString(0))!
                    : throw new InvalidDataException("The database keeps nothing")
        );
        return new(
            X509CertificateLoader.LoadPkcs12(known.Certificate, null),
            known.Secret,
            await OpenRoomKey(database)
        );
    }

    static async Task<PlayerKey> OpenRoomKey(Database database)
    {
        await database.Do(
            "insert into things values('roomKey', '', 1, @value) on conflict (kind, id) do nothing",
            ("value", PlayerKey.Create().Secret)
        );
        return await database.Ask(
            "select value from things where kind = 'roomKey'",
            static row =>
                (row.Read() ? PlayerKey.Read(row.GetString(0)) : null)
                ?? throw new InvalidDataException("The database has no key for rooms")
        );
    }

    static byte[] MakeCertificate()
    {
        using ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        CertificateRequest request = new("CN=Vostrane", key, HashAlgorithmName.SHA256);
        DateTimeOffset now = DateTimeOffset.UtcNow;
        using X509Certificate2 made = request.CreateSelfSigned(now.AddDays(-1), now.AddYears(30));
        return made.Export(X509ContentType.Pkcs12);
    }
}
