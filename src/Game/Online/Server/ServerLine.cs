using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.WebSockets;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// The connection to a server for many players: it proves who the player is, and carries his calls. If the machine is gone, another one
/// of the same cluster takes its place.
/// </summary>
public sealed class ServerLine : IDisposable
{
    /// <summary>The port of servers whose address names none.</summary>
    const int UsualPort = 47121;

    /// <summary>Seconds for a call, and for one that carries a file.</summary>
    const double LongestCall = 15;
    const double LongestTransfer = 180;

    /// <summary>The time in which a cluster has settled after one of its machines has gone, and the pause between two tries.</summary>
    static readonly TimeSpan longestChange = TimeSpan.FromSeconds(8);
    static readonly TimeSpan tryPause = TimeSpan.FromMilliseconds(50);

    /// <summary>Calls that would count twice if they came twice. They aren't repeated once they may have arrived.</summary>
    static readonly string[] counted =
    [
        nameof(IAccount.Consume),
        nameof(IAccount.UpdateStatistics),
        nameof(IPlayerItems.Store),
    ];

    readonly string address;
    readonly PlayerKey key;
    readonly KnownServers known;
    readonly HttpClient http;

    /// <summary>The machines of the server, the one that answered last first, and the one that is asked.</summary>
    string[] machines;
    string machine;

    /// <summary>The hash of the certificate that the server showed last.</summary>
    byte[] certificate = [];
    string country = "";
    string ticket = "";

    /// <param name="server">A name or an address, if need be with a port behind a colon.</param>
    public ServerLine(string server, PlayerKey key, KnownServers known)
    {
        address = server.Contains(':') ? server : $"{server}:{UsualPort}";
        (machine, machines) = (address, [address]);
        (this.key, this.known) = (key, known);
        SocketsHttpHandler handler = new() { ConnectTimeout = TimeSpan.FromSeconds(5) };
        handler.SslOptions.RemoteCertificateValidationCallback = (_, shown, _, errors) =>
        {
            certificate = shown == null ? [] : KnownServers.HashOf(shown);
            // Checks the certificate, which all machines of a server share.
            return known.IsTrusted(address, shown, errors);
        };
        http = new(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    /// <summary>The server, as the player has named it.</summary>
    public string Address => address;

    /// <summary>The id by which the server knows this machine.</summary>
    public string Key => key.Id;

    /// <summary>Proves to the server who the player is. A new player gets an account there.</summary>
    public async Task<LoginResult> LogIn(string country)
    {
        this.country = country;
        LoginAnswer answer = await Prove<LoginAnswer>("login");
        ticket = answer.Ticket;
        return answer.Who;
    }

    /// <summary>Brings this machine to the account whose code another one of the player's shows.</summary>
    public Task<bool> Join(string code) => Prove<bool>($"join/{code}");

    /// <summary>Brings this machine to the account that an outside provider's sign-in opens.</summary>
    public Task<bool> Enter(string proof) => Prove<bool>($"signin/enter/{proof}");

    /// <summary>The address of the provider's page on which the player signs in.</summary>
    internal Task<string> SignInPage(string redirect, string challenge, string state) =>
        Ask(
            async (at, end) =>
                await Read<string>(
                    await http.GetAsync(
                        $"{at}/signin/page?redirect={Uri.EscapeDataString(redirect)}&challenge={challenge}&state={state}",
                        end
                    ),
                    end
                ),
            LongestCall,
            true
        );

    /// <summary>Has the server ask the provider who the player is; answers a proof of it.</summary>
    internal Task<string> ProveSignIn(SignInCode code) =>
        Ask(
            async (at, end) =>
                await Read<string>(
                    await http.PostAsJsonAsync($"{at}/signin/prove", code, end),
                    end
                ),
            LongestCall,
            false
        );

    /// <summary>Sends a request with the proof that this is the owner of the key.</summary>
    async Task<T> Prove<T>(string request)
    {
        byte[] challenge = await Ask(
            (at, end) => http.GetFromJsonAsync<byte[]>($"{at}/challenge", end),
            LongestCall,
            true
        );
        byte[] signature = key.Sign(
            LoginRequest.Purpose,
            LoginRequest.Signed(challenge, certificate)
        );
        LoginRequest proof = new(
            key.Public,
            challenge,
            signature,
            Environment.MachineName,
            country
        );
        return await Ask(
            async (at, end) =>
                await Read<T>(await http.PostAsJsonAsync($"{at}/{request}", proof, end), end),
            LongestCall,
            true
        );
    }

    /// <summary>Calls a method on the server.</summary>
    /// <param name="target">"account" or "items".</param>
    /// <param name="hasFile">The call carries a file, and may take its time.</param>
    public async Task<T> Call<T>(string target, string name, object?[] arguments, bool hasFile)
    {
        double seconds = hasFile ? LongestTransfer : LongestCall;
        bool mayRepeat = !counted.Contains(name);
        string was = ticket;
        try
        {
            return await Ask(Send, seconds, mayRepeat);
        }
        catch (BackendException e) when (e.Code == (int)HttpStatusCode.Unauthorized && was != "")
        {
            // Logs in again, because tickets are valid for some hours only.
            await LogIn(country);
            return await Ask(Send, seconds, mayRepeat);
        }

        async Task<T?> Send(string at, CancellationToken end)
        {
            using HttpRequestMessage message = new(HttpMethod.Post, $"{at}/{target}/{name}")
            {
                Content = JsonContent.Create(arguments, null, WireJson.Options),
            };
            message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", ticket);
            return await Read<T>(await http.SendAsync(message, end), end);
        }
    }

    async Task<T?> Read<T>(HttpResponseMessage response, CancellationToken end)
    {
        using HttpResponseMessage answer = response;
        if (answer.Headers.TryGetValues(LoginAnswer.MachinesHeader, out IEnumerable<string>? all))
            machines = all.First().Split(' ');
        if (answer.StatusCode == HttpStatusCode.Conflict)
        {
            Refusal? refusal = await answer.Content.ReadFromJsonAsync<Refusal>(end);
            throw new BackendException(refusal!.Message, refusal.Code);
        }
        // The cluster is about to replace a machine.
        if (answer.StatusCode == HttpStatusCode.ServiceUnavailable)
            answer.EnsureSuccessStatusCode();
        if (!answer.IsSuccessStatusCode)
            throw new BackendException(
                $"The server answers {answer.ReasonPhrase}",
                (int)answer.StatusCode
            );
        return await answer.Content.ReadFromJsonAsync<T>(WireJson.Options, end);
    }

    /// <summary>Sends a request to the machine that answered last, or else to the others in turn.</summary>
    /// <param name="request">Is handed the machine's address.</param>
    /// <param name="mayRepeat">It does no harm if the request arrives twice.</param>
    async Task<T> Ask<T>(
        Func<string, CancellationToken, Task<T?>> request,
        double seconds,
        bool mayRepeat
    )
    {
        using CancellationTokenSource end = new(TimeSpan.FromSeconds(seconds));
        long begun = Stopwatch.GetTimestamp();
        while (true)
        {
            string asked = machine;
            try
            {
                return (await request($"https://{asked}", end.Token))!;
            }
            catch (Exception e)
                when (e is HttpRequestException or OperationCanceledException or IOException)
            {
                bool isUnsent =
                    e is HttpRequestException
                    {
                        HttpRequestError: HttpRequestError.ConnectionError
                    };
                bool triesAgain =
                    machines.Length > 1
                    && (isUnsent || mayRepeat)
                    && !end.IsCancellationRequested
                    && Stopwatch.GetElapsedTime(begun) < longestChange;
                Turn(asked);
                if (!triesAgain)
                    throw new BackendException(
                        $"The server {address} can't be reached: {e.Message}",
                        BackendException.Unreachable
                    );
            }
            await Task.Delay(tryPause);
        }
    }

    /// <summary>
    /// Turns from a machine that doesn't answer to the next. All players of a machine turn to the same one, so that those of a room meet
    /// again.
    /// </summary>
    void Turn(string from)
    {
        if (machine == from)
            machine = machines[(Math.Max(Array.IndexOf(machines, from), 0) + 1) % machines.Length];
    }

    /// <summary>Connects to the server's rooms; null if they can't be reached.</summary>
    public async Task<Link?> OpenRooms(Destination to)
    {
        if (to.Machine != "")
            return await OpenRoomsAt(to.Machine);
        string asked = machine;
        if (await OpenRoomsAt(asked) is { } link)
            return link;
        Turn(asked);
        return machine == asked ? null : await OpenRoomsAt(machine);
    }

    async Task<Link?> OpenRoomsAt(string at)
    {
        ClientWebSocket socket = new();
        socket.Options.SetRequestHeader("Authorization", $"Bearer {ticket}");
        socket.Options.RemoteCertificateValidationCallback = (_, shown, _, errors) =>
            known.IsTrusted(address, shown, errors);
        using CancellationTokenSource end = new(TimeSpan.FromSeconds(5));
        try
        {
            await socket.ConnectAsync(new Uri($"wss://{at}/rooms"), end.Token);
            return new WebSocketLink(socket, at);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException)
        {
            socket.Dispose();
            return null;
        }
    }

    public void Dispose() => http.Dispose();
}
