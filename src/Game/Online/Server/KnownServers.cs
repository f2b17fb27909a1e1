using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Vostrane.Game;

/// <summary>
/// The certificates of servers that the player has been to. A friend's server has none from an authority, so its first one
/// is noted, and another one later is refused.
/// </summary>
public sealed class KnownServers(string file)
{
    readonly Lock gate = new();

    /// <summary>Whether a server is the one that it says, by its certificate.</summary>
    public bool IsTrusted(string address, X509Certificate? certificate, SslPolicyErrors errors)
    {
        if (certificate == null)
            return false;
        if (errors == SslPolicyErrors.None)
            return true;
        string print = Convert.ToHexString(HashOf(certificate));
        lock (gate)
        {
            // The file's lines hold an address and the hash of its certificate.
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
