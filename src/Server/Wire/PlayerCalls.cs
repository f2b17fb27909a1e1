using System.Net;
using System.Security.Cryptography;
using System.Threading.RateLimiting;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>What players' games may ask over HTTP: a login with their key, then calls of their account and shared items.</summary>
static class PlayerCalls
{
    /// <summary>New accounts that one address may open in an hour; a whole house may share it.</summary>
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

        async Task<IResult> Call(HttpContext context, Func<string, string, Task<CallAnswer>> carry)
        {
            string? header = context.Request.Headers.Authorization;
            if (
                header is not ['B', 'e', 'a', 'r', 'e', 'r', ' ', .. var ticket]
                || tickets.AccountOf(ticket) is not { } player
            )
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

    /// <summary>The address that a request comes from.</summary>
    public static string OriginOf(HttpContext context) =>
        context.Connection.RemoteIpAddress is { } address && !IPAddress.IsLoopback(address)
            ? address.ToString()
            : "";

    static async Task<IResult> LogIn(
        LoginRequest request,
        string origin,
        Identity identity,
        Tickets tickets,
        Limits limits,
        IGrainFactory grains
    )
    {
        byte[] signed = LoginRequest.Signed(request.Challenge, identity.CertificateHash);
        if (
            !tickets.IsChallenge(request.Challenge)
            || PlayerKey.Identify(
                LoginRequest.Purpose,
                signed,
                request.PublicKey,
                request.Signature
            )
                is not { } key
        )
            return Results.Unauthorized();
        IMachineGrain machine = grains.GetGrain<IMachineGrain>(key);
        if (await machine.Account() is not { } account)
        {
            if (!limits.MayJoin(origin))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
            account = RandomNumberGenerator.GetHexString(16);
            await machine.Open(account);
        }
        string who = await grains.GetGrain<IPlayerGrain>(account).LogIn(request.Country);
        return Results.Json(
            new LoginAnswer(
                tickets.For(account),
                System.Text.Json.JsonSerializer.Deserialize<LoginResult>(who)!
            )
        );
    }

    /// <summary>How often each player may call, and how many new ones may come from one address.</summary>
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

        public bool MayCall(string player) => calls.AttemptAcquire(player).IsAcquired;

        /// <summary>Players of this very machine are tried out or run the server.</summary>
        public bool MayJoin(string origin) =>
            origin == "" || newcomers.AttemptAcquire(origin).IsAcquired;
    }
}
