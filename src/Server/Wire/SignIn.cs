using System.Buffers.Text;
using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Microsoft.AspNetCore.Http.Extensions;
using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>
/// Login through an external OpenID Connect provider, whose address is in the service's settings. The player's browser
/// returns a code, which this server exchanges at the provider for the player's identity.
/// </summary>
sealed class SignIn(ServiceRules rules, TimeProvider clock, Tickets tickets)
{
    /// <summary>
    /// Addresses of the login provider's services, which it publishes itself at a URL that OpenID Connect prescribes.
    /// </summary>
    sealed record Provider(
        [property: JsonPropertyName("issuer")] string Issuer,
        [property: JsonPropertyName("authorization_endpoint")] string Page,
        [property: JsonPropertyName("token_endpoint")] string Exchange
    );

    sealed record Answer([property: JsonPropertyName("id_token")] string Token);

    static readonly HttpClient http = new()
    {
        Timeout = TimeSpan.FromSeconds(10),
        MaxResponseContentBufferSize = 1 << 20,
    };

    string Told(string key) =>
        rules.TitleDataOn(clock.GetUtcNow().UtcDateTime).GetValueOrDefault(key, "");

    string Client => Told("signInClient");

    async Task<Provider> Find()
    {
        string issuer = Told("signInProvider");
        if (issuer == "")
            throw new BackendException("This server has no sign-in");
        Provider? found = await http.GetFromJsonAsync<Provider>(
            $"{issuer.TrimEnd('/')}/.well-known/openid-configuration"
        );
        return found?.Issuer == issuer && IsSafe(found.Page) && IsSafe(found.Exchange)
            ? found
            : throw new BackendException($"{issuer} isn't set up as a provider");
    }

    /// <summary>
    /// Whether a provider's address is secure. This matters because only the secure connection proves that the answers are
    /// genuine.
    /// </summary>
    static bool IsSafe(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? uri)
        && (uri.Scheme == Uri.UriSchemeHttps || uri.IsLoopback);

    /// <summary>Returns the address of the page on which the player logs in.</summary>
    /// <param name="redirect">Address on the player's own machine where his game waits for the answer.</param>
    /// <param name="challenge">Hash of a secret that only his game knows.</param>
    /// <param name="state">Text that comes back with the answer, by which the game recognises it as the answer to this login.</param>
    public async Task<string> PageFor(string redirect, string challenge, string state)
    {
        if (!Uri.TryCreate(redirect, UriKind.Absolute, out Uri? back) || !back.IsLoopback)
            throw new BackendException("The answer would go to another machine");
        QueryBuilder query = new()
        {
            { "response_type", "code" },
            { "client_id", Client },
            { "redirect_uri", redirect },
            { "scope", "openid" },
            { "state", state },
            { "nonce", challenge },
            { "code_challenge", challenge },
            { "code_challenge_method", "S256" },
        };
        string page = (await Find()).Page;
        return page + (page.Contains('?') ? $"&{query.ToString()[1..]}" : query);
    }

    /// <summary>
    /// Exchanges the code for the player's identity. Returns a proof of it that only this server accepts, and only for some
    /// minutes.
    /// </summary>
    public async Task<string> Prove(SignInCode code)
    {
        Provider provider = await Find();
        using FormUrlEncodedContent form = new(
            new Dictionary<string, string>
            {
                ["grant_type"] = "authorization_code",
                ["client_id"] = Client,
                ["code"] = code.Code,
                ["redirect_uri"] = code.Redirect,
                ["code_verifier"] = code.Verifier,
            }
        );
        using HttpResponseMessage response = await http.PostAsync(provider.Exchange, form);
        if (!response.IsSuccessStatusCode)
            throw new BackendException("The provider doesn't know this sign-in");
        Answer? answer = await response.Content.ReadFromJsonAsync<Answer>();
        string subject = SubjectOf(answer?.Token ?? "", provider, code.Verifier);
        return tickets.ForIdentity(
            Convert.ToHexString(
                SHA256.HashData(Encoding.UTF8.GetBytes($"{provider.Issuer} {subject}"))
            )
        );
    }

    /// <summary>
    /// Reads the player's id at the provider from a token, after checking that the token is meant for this server and this
    /// login.
    /// </summary>
    string SubjectOf(string token, Provider provider, string verifier)
    {
        if (token.Split('.') is not [_, var content, _] || !Base64Url.IsValid(content))
            throw new BackendException("The provider's answer makes no sense");
        using JsonDocument read = JsonDocument.Parse(Base64Url.DecodeFromChars(content));
        JsonElement claims = read.RootElement;
        JsonElement audience = claims.GetProperty("aud");
        bool isForUs =
            audience.ValueKind == JsonValueKind.Array
                ? audience.EnumerateArray().Any(one => one.GetString() == Client)
                : audience.GetString() == Client;
        if (
            !isForUs
            || claims.GetProperty("iss").GetString() != provider.Issuer
            || claims.GetProperty("nonce").GetString() != SignInCode.ChallengeFor(verifier)
            || claims.GetProperty("exp").GetInt64() < clock.GetUtcNow().ToUnixTimeSeconds()
            || claims.GetProperty("sub").GetString() is not { Length: > 0 } subject
        )
            throw new BackendException("The provider's answer is for somebody else");
        return subject;
    }

    /// <summary>
    /// Runs a request to the login provider and returns the result to the player's game. If the provider can't be reached or
    /// sends an invalid answer, the game receives a refusal with the reason.
    /// </summary>
    public static async Task<IResult> Carry(Func<Task<string>> work)
    {
        string refusal;
        try
        {
            return Results.Json(await work());
        }
        catch (BackendException e)
        {
            refusal = e.Message;
        }
        catch (Exception e)
            when (e
                    is HttpRequestException
                        or TaskCanceledException
                        or JsonException
                        or KeyNotFoundException
                        or InvalidOperationException
            )
        {
            refusal = $"The provider can't be asked: {e.Message}";
        }
        return Results.Json(new Refusal(refusal, 0), statusCode: StatusCodes.Status409Conflict);
    }
}
