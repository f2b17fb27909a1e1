using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Vostrane.Backend;

/// <summary>A sign-in code that the player's browser received from an outside provider.</summary>
/// <param name="Verifier">A secret whose hash was sent to the provider before; without it a stolen code is useless.</param>
/// <param name="Redirect">The address to which the provider sent the code.</param>
public sealed record SignInCode(string Code, string Verifier, string Redirect)
{
    public static string ChallengeFor(string verifier) =>
        Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(verifier)));
}
