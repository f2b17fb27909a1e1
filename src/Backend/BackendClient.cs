using System.Runtime.CompilerServices;

namespace Vostrane.Backend;

/// <summary>
/// The game's line to the service. Requests are carried out in their order, and answered on the main thread when
/// <see cref="Answer"/> is called, never inside the request itself.
/// </summary>
public sealed class BackendClient(BackendService service) : IDisposable
{
    /// <param name="Carry">Does the work; told whether anybody still wants the answer.</param>
    readonly record struct Request(double Due, Action<bool> Carry);

    readonly Queue<Request> waiting = new();
    PlayerAccount? player;

    /// <summary>Seconds that every answer takes at least.</summary>
    public float Delay { get; set; }

    /// <summary>Without it every request fails, as on a dead line.</summary>
    public bool IsReachable { get; set; } = true;

    /// <summary>Whoever wants to take money from an account is refused.</summary>
    public bool RefusesCharges
    {
        get => service.RefusesCharges;
        set => service.RefusesCharges = value;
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
            () =>
            {
                player = service.LogIn(device, country, out LoginResult result);
                return result;
            },
            answer,
            failed,
            "LogIn"
        );

    public void LogOut() => player = null;

    /// <summary>Has the logged-in player's account do something.</summary>
    /// <param name="name">The request in words, for error reports.</param>
    public void Ask<T>(
        Func<PlayerAccount, T> request,
        Action<T>? answer = null,
        Action<BackendError>? failed = null,
        [CallerMemberName] string name = ""
    ) =>
        Send(
            () => request(player ?? throw new BackendException("Nobody is logged in")),
            answer,
            failed,
            name
        );

    /// <summary>Has something done with the levels, vehicles and the like that players share.</summary>
    public void AskItems<T>(
        Func<IPlayerItems, Task<T>> request,
        Action<T>? answer = null,
        Action<BackendError>? failed = null,
        [CallerMemberName] string name = ""
    ) => Ask(player => request(player.Items).GetAwaiter().GetResult(), answer, failed, name);

    void Send<T>(Func<T> request, Action<T>? answer, Action<BackendError>? failed, string name) =>
        waiting.Enqueue(
            new(
                Clock.RealTime + Delay,
                isAwaited =>
                {
                    T result;
                    try
                    {
                        if (!IsReachable)
                            throw new BackendException("The service can't be reached");
                        result = request();
                    }
                    catch (Exception e)
                    {
                        // Whoever waits must hear something, whatever went wrong.
                        if (e is not BackendException)
                            Log.Error($"The account service failed at {name}", e);
                        if (isAwaited)
                            failed?.Invoke(
                                new(name, e.Message, (e as BackendException)?.Code ?? 0)
                            );
                        return;
                    }
                    if (isAwaited)
                        answer?.Invoke(result);
                }
            )
        );

    /// <summary>Answers what is due. Requests that an answer leads to wait for the next call.</summary>
    public void Answer()
    {
        for (int i = waiting.Count; i > 0 && waiting.Peek().Due <= Clock.RealTime; i--)
            waiting.Dequeue().Carry(true);
        service.Save();
    }

    /// <summary>Carries out what was asked for last, though nobody waits for the answers, and waits for the disk.</summary>
    public void Dispose()
    {
        service.IsClosing = true;
        while (waiting.TryDequeue(out Request last))
            last.Carry(false);
        service.Dispose();
    }
}
