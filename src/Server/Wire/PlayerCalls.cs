using System.Net;
using System.Security.Cryptography;
using System.Threading.RateLimiting;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// The HTTP addresses that players' games call: to log in with their key, and then to use the player's account and the items
/// that players share.
/// </summary>
static class PlayerCalls
{
    /// <summary>Greatest number of new accounts per hour from one address, which a whole household may share.</summary>
    const int NewAccounts = 20;

    public static void Map(WebApplication app)
    {
        Tickets tickets = app.Services.GetRequiredService<Tickets>();
        Limits limits = new();
        app.MapGet("/challenge", () => Results.Json(tickets.Challenge()));
        app.MapPost(
            "/login",
            (LoginRequest request, HttpContext context, Identity identity, IGrainFactory grains) =>
                LogIn(request, OriginOf(context), identity, tickets, limits, grains)
        );
        app.MapPost(
            "/account/{function}",
            (string function, HttpContext context, IGrainFactory grains) =>
                Call(
                    context,
                    (player, arguments) =>
                        grains.GetGrain<IPlayerGrain>(player).Call(function, arguments)
                )
        );
        app.MapPost(
            "/items/{function}",
            (string function, HttpContext context, IGrainFactory grains) =>
                Call(
                    context,
                    (player, arguments) =>
                        grains.GetGrain<IShelfGrain>(0).Call(player, function, arguments)
                )
        );

        app.MapPost(
            "/machines/{function}",
            (string function, HttpContext context, IGrainFactory grains) =>
                Call(
                    context,
                    (player, arguments) =>
                        grains.GetGrain<IPlayerGrain>(player).CallMachines(function, arguments)
                )
        );
        app.MapPost(
            "/join/{code}",
            (
                string code,
                LoginRequest request,
                HttpContext context,
                Identity identity,
                IGrainFactory grains
            ) =>
                Enter(
                    request,
                    context,
                    identity,
                    grains,
                    async () =>
                        limits.MayTryCode(OriginOf(context))
                            ? await grains.GetGrain<ICodeGrain>(code).Take()
                            : throw new BadHttpRequestException(
                                "Codes can't be guessed",
                                StatusCodes.Status429TooManyRequests
                            )
                )
        );
        app.MapGet(
            "/signin/page",
            (string redirect, string challenge, string state, HttpContext context, SignIn signIn) =>
                limits.MaySignIn(OriginOf(context))
                    ? SignIn.Carry(() => signIn.PageFor(redirect, challenge, state))
                    : Task.FromResult(Results.StatusCode(StatusCodes.Status429TooManyRequests))
        );
        app.MapPost(
            "/signin/prove",
            (SignInCode code, HttpContext context, SignIn signIn) =>
                limits.MaySignIn(OriginOf(context))
                    ? SignIn.Carry(() => signIn.Prove(code))
                    : Task.FromResult(Results.StatusCode(StatusCodes.Status429TooManyRequests))
        );
        app.MapPost(
            "/signin/enter/{proof}",
            (
                string proof,
                LoginRequest request,
                HttpContext context,
                Identity identity,
                IGrainFactory grains
            ) =>
                Enter(
                    request,
                    context,
                    identity,
                    grains,
                    async () =>
                        tickets.IdentityOf(proof) is { } who
                            ? await grains.GetGrain<IMachineGrain>(who).Account()
                            : null
                )
        );

        // Links the machine that sent the request to an account, so that the player can log in to that account from there.
        // The function find looks the account up.
        async Task<IResult> Enter(
            LoginRequest request,
            HttpContext context,
            Identity identity,
            IGrainFactory grains,
            Func<Task<string?>> find
        )
        {
            if (KeyOf(request, identity, tickets) is not { } key)
                return Results.Unauthorized();
            if (await find() is not { } account)
                return Results.Json(
                    new Refusal("Nothing is opened by that, or it is too old", 0),
                    statusCode: StatusCodes.Status409Conflict
                );
            IMachineGrain machine = grains.GetGrain<IMachineGrain>(key);
            if (await machine.Account() is { } before && before != account)
                await grains
                    .GetGrain<IPlayerGrain>(before)
                    .CallMachines(nameof(IMachines.Forget), $"[\"{key}\"]");
            await machine.Open(account);
            return Results.Json(true);
        }

        async Task<IResult> Call(HttpContext context, Func<string, string, Task<CallAnswer>> carry)
        {
            if (PlayerOf(context, tickets) is not { } player)
                return Results.Unauthorized();
            if (!limits.MayCall(player))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
            using StreamReader body = new(context.Request.Body);
            CallAnswer answer = await carry(player, await body.ReadToEndAsync());
            return answer.Result is { } result
                ? Results.Text(result, "application/json")
                : Results.Json(
                    new Refusal(answer.Refusal!, answer.Code),
                    statusCode: StatusCodes.Status409Conflict
                );
        }
    }

    /// <summary>Returns the account whose login ticket comes with a request; null if the ticket is missing or invalid.</summary>
    public static string? PlayerOf(HttpContext context, Tickets tickets)
    {
        const string scheme = "Bearer ";
        string header = $"{context.Request.Headers.Authorization}";
        return header.StartsWith(scheme) ? tickets.AccountOf(header[scheme.Length..]) : null;
    }

    /// <summary>Address that a request comes from; empty for this machine.</summary>
    public static string OriginOf(HttpContext context) =>
        context.Connection.RemoteIpAddress is { } address && !IPAddress.IsLoopback(address)
            ? address.ToString()
            : "";

    /// <summary>Returns the id of the key that signed a login request; null if the signature is invalid.</summary>
    static string? KeyOf(LoginRequest request, Identity identity, Tickets tickets) =>
        tickets.IsChallenge(request.Challenge)
            ? PlayerKey.Identify(
                LoginRequest.Purpose,
                LoginRequest.Signed(request.Challenge, identity.CertificateHash),
                request.PublicKey,
                request.Signature
            )
            : null;

    static async Task<IResult> LogIn(
        LoginRequest request,
        string origin,
        Identity identity,
        Tickets tickets,
        Limits limits,
        IGrainFactory grains
    )
    {
        if (KeyOf(request, identity, tickets) is not { } key)
            return Results.Unauthorized();
        IMachineGrain machine = grains.GetGrain<IMachineGrain>(key);
        if (await machine.Account() is not { } account)
        {
            if (!limits.MayJoin(origin))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
            account = RandomNumberGenerator.GetHexString(16);
            await machine.Open(account);
        }
        string who = await grains
            .GetGrain<IPlayerGrain>(account)
            .LogIn(key, request.Machine, request.Country);
        return Results.Json(
            new LoginAnswer(
                tickets.For(account),
                System.Text.Json.JsonSerializer.Deserialize<LoginResult>(who)!
            )
        );
    }

    /// <summary>Rate limits: for each player's calls, and for new accounts, codes and external logins from one address.</summary>
    sealed class Limits
    {
        readonly PartitionedRateLimiter<string> calls = PartitionedRateLimiter.Create(
            static (string player) =>
                RateLimitPartition.GetTokenBucketLimiter(
                    player,
                    static _ =>
                        new()
                        {
                            TokenLimit = 200,
                            TokensPerPeriod = 20,
                            ReplenishmentPeriod = TimeSpan.FromSeconds(1),
                            QueueLimit = 0,
                        }
                )
        );

        readonly PartitionedRateLimiter<string> newcomers = PartitionedRateLimiter.Create(
            static (string origin) =>
                RateLimitPartition.GetFixedWindowLimiter(
                    origin,
                    static _ =>
                        new()
                        {
                            PermitLimit = NewAccounts,
                            Window = TimeSpan.FromHours(1),
                            QueueLimit = 0,
                        }
                )
        );

        /// <summary>
        /// How often one address may do something in ten minutes: try a code that opens an account (codes), and sign in
        /// through an external identity provider (signIns).
        /// </summary>
        readonly PartitionedRateLimiter<string> codes = InTenMinutes(5);
        readonly PartitionedRateLimiter<string> signIns = InTenMinutes(30);

        static PartitionedRateLimiter<string> InTenMinutes(int most) =>
            PartitionedRateLimiter.Create(
                (string origin) =>
                    RateLimitPartition.GetFixedWindowLimiter(
                        origin,
                        _ =>
                            new()
                            {
                                PermitLimit = most,
                                Window = TimeSpan.FromMinutes(10),
                                QueueLimit = 0,
                            }
                    )
            );

        public bool MaySignIn(string origin) => signIns.AttemptAcquire(origin).IsAcquired;

        /// <summary>Whether an address may try another code. The limit keeps codes from being guessed.</summary>
        public bool MayTryCode(string origin) => codes.AttemptAcquire(origin).IsAcquired;

        public bool MayCall(string player) => calls.AttemptAcquire(player).IsAcquired;

        /// <summary>
        /// Whether an address may create another account. Requests from this machine are always allowed, for tests and the
        /// operator.
        /// </summary>
        public bool MayJoin(string origin) =>
            origin == "" || newcomers.AttemptAcquire(origin).IsAcquired;
    }
}
