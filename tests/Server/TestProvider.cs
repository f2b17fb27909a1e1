/*
 * Answers the requests of a sign-in by code over HTTP on the loopback address. The constructor
 * starts the listener and a loop that reads a request, lets Answer choose the reply by its path,
 * and sends it before taking the next, so requests never touch the codes at the same time. The
 * page stores what a code was given for and redirects back with it; the token request must match
 * that entry to get a token from TokenFor. Dispose closes the listener, which ends the loop.
 */
using System.Buffers.Text;
using System.Net;
using System.Text;
using System.Text.Json;
using System.Web;
using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>A small OpenID Connect provider on this machine. Whoever opens its page is signed in at once as <see cref="Player"/>.</summary>
sealed class TestProvider : IDisposable
{
    readonly HttpListener listener = new();

    /// <summary>What each code was given for: the game, its address, the challenge and the player.</summary>
    readonly Dictionary<
        string,
        (string Client, string Redirect, string Challenge, string Player)
    > codes = [];

    public string Issuer { get; }

    /// <summary>
    /// Read when the page is opened: a code already given keeps the player it was given for.
    /// </summary>
    public string Player { get; set; } = "mudlark";

    public TestProvider(int port)
    {
        Issuer = $"http://127.0.0.1:{port}";
        listener.Prefixes.Add(Issuer + "/");
        listener.Start();
        // Has to follow Start, as the loop runs only while the listener is listening. The call
        // comes back at its first wait, and the loop goes on by itself.
        _ = Serve();
    }

    async Task Serve()
    {
        while (listener.IsListening)
            try
            {
                HttpListenerContext context = await listener.GetContextAsync();
                using StreamReader reader = new(context.Request.InputStream);
                string answer = Answer(context, await reader.ReadToEndAsync());
                await context.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(answer));
                context.Response.Close();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                // Closing the listener makes the pending wait for a request throw, so this is the
                // normal end of the loop.
                return;
            }
    }

    string Answer(HttpListenerContext context, string body)
    {
        var query = context.Request.QueryString;
        switch (context.Request.Url!.AbsolutePath)
        {
            case "/.well-known/openid-configuration":
                return JsonSerializer.Serialize(
                    new
                    {
                        issuer = Issuer,
                        authorization_endpoint = $"{Issuer}/page",
                        token_endpoint = $"{Issuer}/token",
                    }
                );
            case "/page":
                string code = Guid.NewGuid().ToString("N");
                codes[code] = (
                    query["client_id"]!,
                    query["redirect_uri"]!,
                    query["code_challenge"]!,
                    Player
                );
                context.Response.Redirect(
                    $"{query["redirect_uri"]}?code={code}&state={query["state"]}"
                );
                return "";
            case "/token":
                var form = HttpUtility.ParseQueryString(body);
                // Remove comes first, so a code is spent by its first try even if a later check
                // fails. The challenge computed from the verifier must equal the one that the page
                // was given.
                if (
                    codes.Remove(form["code"]!, out var given)
                    && given.Client == form["client_id"]
                    && given.Redirect == form["redirect_uri"]
                    && given.Challenge == SignInCode.ChallengeFor(form["code_verifier"]!)
                )
                    return JsonSerializer.Serialize(new { id_token = TokenFor(given) });
                context.Response.StatusCode = 400;
                return "{}";
            default:
                context.Response.StatusCode = 404;
                return "";
        }
    }

    string TokenFor((string Client, string Redirect, string Challenge, string Player) given)
    {
        // The nonce is the code challenge itself, not a parameter of its own from the page's
        // address.
        string claims = JsonSerializer.Serialize(
            new
            {
                iss = Issuer,
                aud = given.Client,
                sub = given.Player,
                nonce = given.Challenge,
                exp = DateTimeOffset.UtcNow.AddMinutes(5).ToUnixTimeSeconds(),
            }
        );
        // Has the three parts of a JWT, but the header is an empty object and the last part a
        // fixed word, not computed from the claims.
        return $"{Encode("{}")}.{Encode(claims)}.{Encode("signature")}";

        static string Encode(string text) => Base64Url.EncodeToString(Encoding.UTF8.GetBytes(text));
    }

    public void Dispose() => listener.Close();
}
