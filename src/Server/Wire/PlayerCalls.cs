using System.Security.Cryptography;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http.Features;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// The HTTP addresses that players' games call: to log in with their key, and then to use the player's account and the items
/// that players share.
/// </summary>
static class PlayerCalls
{
    /// <summary>
    /// Size limits in bytes for a player's call: with a file (enough for 16 MB encoded as text), and without. Before the
    /// player is known, the server's own limit holds, which is smaller.
    /// </summary>
    const int LargestTransfer = 24 << 20;
    const int LargestCall = 1 << 20;

    /// <summary>Calls that carry a file, in the request or in the answer.</summary>
    static readonly string[] transfers =
    [
        nameof(IAccount.Send),
        nameof(IAccount.EnterShow),
        nameof(IAccount.Download),
        nameof(IPlayerItems.Store),
    ];

    public static void Map(WebApplication app)
    {
        Tickets tickets = app.Services.GetRequiredService<Tickets>();
        Limits limits = app.Services.GetRequiredService<Limits>();
        // All shared items are in one grain, which does one thing after the other.
        FairLine shelf = new();
        app.MapGet("/challenge", () => Results.Json(tickets.Challenge()));
        app.MapPost(
            "/login",
            (
                LoginRequest request,
                HttpContext context,
                Identity identity,
                Database database,
                IGrainFactory grains
            ) => LogIn(request, OriginOf(context), identity, tickets, limits, database, grains)
        );
        app.MapPost(
            "/account/{function}",
            (string function, HttpContext context, IGrainFactory grains) =>
                Call(
                    context,
                    function,
                    (player, arguments) =>
                        grains.GetGrain<IPlayerGrain>(player).Call(function, arguments)
                )
        );
        app.MapPost(
            "/items/{function}",
            (string function, HttpContext context, IGrainFactory grains) =>
                Call(
                    context,
                    function,
                    (player, arguments) =>
                    {
                        string household = tickets.HouseholdOf(OriginOf(context));
                        return shelf.Serve(
                            player,
                            household,
                            () =>
                                grains
                                    .GetGrain<IShelfGrain>(0)
                                    .Call(player, household, function, arguments)
                        );
                    }
                )
        );
        app.MapPost(
            "/machines/{function}",
            (string function, HttpContext context, IGrainFactory grains) =>
                Call(
                    context,
                    function,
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
                    () => grains.GetGrain<ICodeGrain>(0).Take(code)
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

        async Task<IResult> Call(
            HttpContext context,
            string function,
            Func<string, string, Task<CallAnswer>> carry
        )
        {
            if (VisitorOf(context, tickets) is not (var player, var key))
                return Results.Unauthorized();
            string origin = OriginOf(context);
            if (!limits.MayCall(player, origin))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
            IGrainFactory grains = context.RequestServices.GetRequiredService<IGrainFactory>();
            if (!await grains.GetGrain<IPlayerGrain>(player).IsOpenTo(key))
                return Results.Unauthorized();
            bool hasFile = transfers.Contains(function);
            if (hasFile)
            {
                RateLimitLease turn = await limits.WaitToTransfer(player, origin);
                // The turn ends only when the whole answer has been sent.
                context.Response.RegisterForDispose(turn);
                if (!turn.IsAcquired)
                    return Results.StatusCode(StatusCodes.Status429TooManyRequests);
            }
            context
                .Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>()
                .MaxRequestBodySize = hasFile ? LargestTransfer : LargestCall;
            using StreamReader body = new(context.Request.Body);
            string arguments = await body.ReadToEndAsync();
            if (!limits.MayStore(player, origin, arguments.Length))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
            CallAnswer answer = await carry(player, arguments);
            return answer.Result is { } result
                ? Results.Text(result, "application/json")
                : Results.Json(
                    new Refusal(answer.Refusal!, answer.Code),
                    statusCode: StatusCodes.Status409Conflict
                );
        }
    }

    /// <summary>
    /// Returns the account whose login ticket comes with a request, and the key of the machine that has logged in; null if the
    /// ticket is missing or invalid.
    /// </summary>
    public static (string Account, string Key)? VisitorOf(HttpContext context, Tickets tickets)
    {
        const string scheme = "Bearer ";
        string header = $"{context.Request.Headers.Authorization}";
        if (
            !header.StartsWith(scheme)
            || tickets.VisitorOf(header[scheme.Length..]) is not (var account, var key)
        )
            return null;
        context
            .RequestServices.GetRequiredService<ConnectionLimit>()
            .Note(context.Connection.Id, account);
        return (account, key);
    }

    /// <summary>Address that a request comes from; empty for this machine.</summary>
    public static string OriginOf(HttpContext context) =>
        Link.OriginOf(context.Connection.RemoteIpAddress);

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
        Database database,
        IGrainFactory grains
    )
    {
        bool mayAnybody = limits.MayLogIn(origin);
        if (KeyOf(request, identity, tickets) is not { } key)
            return Results.Unauthorized();
        // The database is asked directly: a grain for each new key would fill the memory.
        if (!mayAnybody && !(limits.MayLogInAgain(key) && await MachineGrain.Exists(database, key)))
            return Results.StatusCode(StatusCodes.Status429TooManyRequests);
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
                tickets.For(account, key),
                System.Text.Json.JsonSerializer.Deserialize<LoginResult>(who)!
            )
        );
    }
}
