using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// Sends the game's requests to the account service, one after the other. Answers are delivered on the main thread when <see
/// cref="Answer"/> is called, never during the request itself.
/// </summary>
public sealed class BackendClient(IAccountService service) : IDisposable
{
    /// <summary>Seconds that the closing game waits for its last requests.</summary>
    const double LastWait = 3;

    /// <summary>A request that waits to be sent to the account service.</summary>
    /// <param name="Due">Earliest time at which it may be sent, in seconds of real time.</param>
    /// <param name="Carry">
    /// Sends the request. Its result is an action that calls the sender back with the answer or the error.
    /// </param>
    /// <param name="Progress">Called in each frame while the request runs, with the transferred fraction of its file.</param>
    readonly record struct Request(
        double Due,
        Func<Task<Action>> Carry,
        Action<float>? Progress = null
    );

    readonly Queue<Request> waiting = new();
    OpenAccount? player;

    /// <summary>The request that is being sent at present; null if there is none.</summary>
    Task<Action>? underWay;

    /// <summary>Least number of seconds that each answer takes, to test a slow connection.</summary>
    public float Delay { get; set; }

    /// <summary>Whether the service can be reached. Set it to false to test a lost connection: every request then fails.</summary>
    public bool IsReachable { get; set; } = true;

    /// <summary>Makes the account refuse every payment, for tests. This only works with the service inside the game.</summary>
    public bool RefusesCharges
    {
        set
        {
            if (service is BackendService own)
                own.RefusesCharges = value;
        }
    }

    /// <summary>
    /// Whether the account service inside the game accepts reports of real-money purchases without a proof of payment.
    /// </summary>
    public bool TrustsStore
    {
        set
        {
            if (service is BackendService own)
                own.TrustsStore = value;
        }
    }

    public bool IsLoggedIn => player != null;

    /// <summary>Logs in to the account that belongs to a device. For a new device an account is created.</summary>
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
    /// <param name="name">Short description of the request, for error reports.</param>
    public void Ask<T>(
        Func<IAccount, Task<T>> request,
        Action<T>? answer = null,
        Action<BackendError>? failed = null,
        [CallerMemberName] string name = ""
    ) => Send(() => request(Player.Account), answer, failed, name);

    /// <summary>Calls a function of the account service by name. Its result is null if the function returns nothing.</summary>
    public void Run(
        string function,
        JsonObject? values,
        Action<JsonObject?>? answer = null,
        Action<BackendError>? failed = null
    ) => Ask(player => player.Run(function, values), answer, failed ?? OnErrorShared, function);

    /// <summary>Sends a request about shared items, such as levels and vehicles that players have published.</summary>
    public void AskItems<T>(
        Func<IPlayerItems, Task<T>> request,
        Action<T>? answer = null,
        Action<BackendError>? failed = null,
        Action<float>? progress = null,
        [CallerMemberName] string name = ""
    ) => Send(() => request(Player.Items), answer, failed, name, progress);

    /// <summary>Writes a failed request to the log, for callers that need no other error handling.</summary>
    internal static void OnErrorShared(BackendError error) =>
        Log.Warning($"API ERROR: {error.Report}");

    OpenAccount Player => player ?? throw new BackendException("Nobody is logged in");

    void Send<T>(
        Func<Task<T>> request,
        Action<T>? answer,
        Action<BackendError>? failed,
        string name,
        Action<float>? progress = null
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
                        // Errors of other types are faults in the program, so they are logged too. The caller is told about
                        // every error, because he must always get an answer.
                        if (e is not BackendException)
                            Log.Error($"The account service failed at {name}", e);
                        BackendError error = new(
                            name,
                            e.Message,
                            (e as BackendException)?.Code ?? 0
                        );
                        return () => failed?.Invoke(error);
                    }
                },
                progress
            )
        );

    /// <summary>Delivers the answers that have arrived. Requests made while handling an answer wait for the next call.</summary>
    public void Answer()
    {
        for (int i = waiting.Count; i > 0 && waiting.Peek().Due <= Clock.RealTime; i--)
        {
            underWay ??= waiting.Peek().Carry();
            if (Clock.IsStepped)
                underWay.Wait();
            if (!underWay.IsCompleted)
            {
                waiting.Peek().Progress?.Invoke(service.Transferred);
                break;
            }
            Action tell = underWay.Result;
            underWay = null;
            waiting.Dequeue();
            tell();
        }
        service.Save();
    }

    /// <summary>
    /// Called when the game closes: sends the requests that still wait, although nobody handles their answers any more.
    /// </summary>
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
