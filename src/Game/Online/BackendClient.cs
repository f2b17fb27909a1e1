using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// The game's line to the account service. Requests are carried out one after the other, and answered on the main thread
/// when <see cref="Answer"/> is called, never inside the request itself.
/// </summary>
public sealed class BackendClient(IAccountService service) : IDisposable
{
    /// <summary>Seconds that a closing game waits for what it asked for last.</summary>
    const double LastWait = 3;

    /// <param name="Due">When it may begin, in seconds of real time.</param>
    /// <param name="Carry">Does the work. What it returns hands over the answer, or the error.</param>
    readonly record struct Request(double Due, Func<Task<Action>> Carry);

    readonly Queue<Request> waiting = new();
    OpenAccount? player;

    /// <summary>The first of the waiting requests, once it has begun.</summary>
    Task<Action>? underWay;

    /// <summary>Seconds that every answer takes at least, for try-outs.</summary>
    public float Delay { get; set; }

    /// <summary>The service can be reached. If set to false, for try-outs, every request fails as on a dead line.</summary>
    public bool IsReachable { get; set; } = true;

    /// <summary>Makes the account refuse every charge, for try-outs. Only the service inside the game can do so.</summary>
    public bool RefusesCharges
    {
        set
        {
            if (service is BackendService own)
                own.RefusesCharges = value;
        }
    }

    /// <summary>The game has a store for real money whose word counts in the account on this machine.</summary>
    public bool TrustsStore
    {
        set
        {
            if (service is BackendService own)
                own.TrustsStore = value;
        }
    }

    public bool IsLoggedIn => player != null;

    /// <summary>Logs in the account that belongs to a device; a device that is new gets a new one.</summary>
    public void LogIn(
        string device,
        string country,
        Action<LoginResult> answer,
        Action<BackendError> failed
    ) =>
        Send(
            async () =>
            {
                player = await service.LogIn(device, country);
                return player.Who;
            },
            answer,
            failed,
            "LogIn"
        );

    public void LogOut() => player = null;

    /// <summary>Sends a request to the logged-in player's account.</summary>
    /// <param name="name">The request in words, for error reports.</param>
    public void Ask<T>(
        Func<IAccount, Task<T>> request,
        Action<T>? answer = null,
        Action<BackendError>? failed = null,
        [CallerMemberName] string name = ""
    ) => Send(() => request(Player.Account), answer, failed, name);

    /// <summary>Runs a function of the service. Its result is null when it has nothing to tell.</summary>
    public void Run(
        string function,
        JsonObject? values,
        Action<JsonObject?>? answer = null,
        Action<BackendError>? failed = null
    ) => Ask(player => player.Run(function, values), answer, failed ?? OnErrorShared, function);

    /// <summary>Sends a request about the levels, vehicles and the like that players share.</summary>
    public void AskItems<T>(
        Func<IPlayerItems, Task<T>> request,
        Action<T>? answer = null,
        Action<BackendError>? failed = null,
        [CallerMemberName] string name = ""
    ) => Send(() => request(Player.Items), answer, failed, name);

    /// <summary>Notes a failed request in the log, for callers that need no more.</summary>
    internal static void OnErrorShared(BackendError error) =>
        Log.Warning($"API ERROR: {error.Report}");

    OpenAccount Player => player ?? throw new BackendException("Nobody is logged in");

    void Send<T>(
        Func<Task<T>> request,
        Action<T>? answer,
        Action<BackendError>? failed,
        string name
    ) =>
        waiting.Enqueue(
            new(
                Clock.RealTime + Delay,
                async () =>
                {
                    try
                    {
                        if (!IsReachable)
                            throw new BackendException(
                                "The service can't be reached",
                                BackendException.Unreachable
                            );
                        T result = await request();
                        return () => answer?.Invoke(result);
                    }
                    catch (Exception e)
                    {
                        // Callers must get an answer, whatever went wrong.
                        if (e is not BackendException)
                            Log.Error($"The account service failed at {name}", e);
                        BackendError error = new(
                            name,
                            e.Message,
                            (e as BackendException)?.Code ?? 0
                        );
                        return () => failed?.Invoke(error);
                    }
                }
            )
        );

    /// <summary>Hands over the answers that have come. Requests that an answer leads to wait for the next call.</summary>
    public void Answer()
    {
        for (int i = waiting.Count; i > 0 && waiting.Peek().Due <= Clock.RealTime; i--)
        {
            underWay ??= waiting.Peek().Carry();
            if (Clock.IsStepped)
                underWay.Wait();
            if (!underWay.IsCompleted)
                break;
            Action tell = underWay.Result;
            underWay = null;
            waiting.Dequeue();
            tell();
        }
        service.Save();
    }

    /// <summary>Carries out the last requests, though nobody waits for the answers.</summary>
    public void Dispose()
    {
        service.Close();
        CarryOutRest().Wait(TimeSpan.FromSeconds(LastWait));
        service.Dispose();
    }

    async Task CarryOutRest()
    {
        while (waiting.TryDequeue(out Request last))
        {
            await (underWay ?? last.Carry());
            underWay = null;
        }
    }
}
