using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Vostrane.Game;

/// <summary>
/// Certificates of the servers that the player has used. A friend's server has no certificate from an authority, so the first
/// one it shows is remembered, and a different one later is refused.
/// </summary>
public sealed class KnownServers(string file)
{
    readonly Lock gate = new();

    /// <summary>Whether a server's certificate proves that it is the server it claims to be.</summary>
    public bool IsTrusted(string address, X509Certificate? certificate, SslPolicyErrors errors)
    {
        if (certificate == null)
            return false;
        if (errors == SslPolicyErrors.None)
            return true;
        string print = Convert.ToHexString(HashOf(certificate));
        lock (gate)
        {
            // Each line of the file has a server's address and the hash of its certificate.
            string[] lines = File.Exists(file) ? File.ReadAllLines(file) : [];
            foreach (string line in lines)
                if (line.Split(' ') is [var known, var expected] && known == address)
                    return expected == print;
            File.AppendAllLines(file, [$"{address} {print}"]);
            return true;
        }
    }

    public static byte[] HashOf(X509Certificate certificate) =>
        SHA256.HashData(certificate.GetRawCertData());
}
