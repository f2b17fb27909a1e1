using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Backend;

/// <summary>The code that a player's browser brought back from his provider.</summary>
/// <param name="Verifier">The secret whose hash the provider was told before: a stolen code is useless without it.</param>
/// <param name="Redirect">The address to which the code came.</param>
public sealed record SignInCode(string Code, string Verifier, string Redirect)
{
    public static string ChallengeFor(string verifier) =>
        Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(verifier)));
}
