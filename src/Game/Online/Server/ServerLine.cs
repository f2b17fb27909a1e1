using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.WebSockets;
using System.Text.Json;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>
/// Connection to a server for many players. It proves who the player is, and sends his calls. If one machine of the server's
/// cluster is down, another one is used.
/// </summary>
public sealed class ServerLine : IDisposable
{
    /// <summary>Port used for servers whose address has none.</summary>
    const int UsualPort = 47121;

    /// <summary>
    /// Longest time in seconds that a call to the server may take. <see cref="LongestTransfer"/> is the limit for calls that
    /// transfer a file.
    /// </summary>
    const double LongestCall = 15;
    const double LongestTransfer = 180;

    /// <summary>
    /// If the server machine in use fails, another one of its cluster takes over. longestChange: how long a call is repeated
    /// until then. tryPause: the pause between two tries.
    /// </summary>
    static readonly TimeSpan longestChange = TimeSpan.FromSeconds(8);
    static readonly TimeSpan tryPause = TimeSpan.FromMilliseconds(50);

    /// <summary>
    /// Calls that change something each time they arrive, such as using up an item. If one may have reached the server, it
    /// isn't sent again.
    /// </summary>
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

    /// <summary>
    /// Addresses of all machines that the server consists of, starting with the one that answered last. <see cref="machine"/>
    /// is the address used at present.
    /// </summary>
    string[] machines;
    string machine;

    /// <summary>
    /// Hash of the certificate that the server showed last. The player's key signs it together with the login, so that the
    /// login is valid for this server only.
    /// </summary>
    byte[] certificate = [];
    string country = "";
    string ticket = "";
    readonly Transfer transfer = new();

    /// <summary>Prepares the connection to a server. Nothing is sent until the first call.</summary>
    /// <param name="server">Name or address of the server, with a port after a colon if it isn't the usual one.</param>
    /// <param name="key">The key that proves who the player is.</param>
    /// <param name="known">Certificates of the servers that the player has used before.</param>
    public ServerLine(string server, PlayerKey key, KnownServers known)
    {
        address = server.Contains(':') ? server : $"{server}:{UsualPort}";
        (machine, machines) = (address, [address]);
        (this.key, this.known) = (key, known);
        SocketsHttpHandler handler = new() { ConnectTimeout = TimeSpan.FromSeconds(5) };
        handler.SslOptions.RemoteCertificateValidationCallback = (_, shown, _, errors) =>
        {
            certificate = shown == null ? [] : KnownServers.HashOf(shown);
            // Checks the certificate against the address of the whole server, because all machines of its cluster have the
            // same certificate.
            return known.IsTrusted(address, shown, errors);
        };
        http = new(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    /// <summary>Address of the server, always with a port.</summary>
    public string Address => address;

    /// <summary>Fraction of the file being sent or fetched that has been transferred, from 0 to 1.</summary>
    public float Transferred => transfer.Share;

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

    /// <summary>Gives this machine access to the player's account, by a code that another one of his machines shows.</summary>
    public Task<bool> Join(string code) => Prove<bool>($"join/{code}");

    /// <summary>
    /// Gives this machine access to the player's account, after he has signed in with an identity provider. <c>proof</c> is
    /// the result of <see cref="ProviderSignIn.Ask"/>.
    /// </summary>
    public Task<bool> Enter(string proof) => Prove<bool>($"signin/enter/{proof}");

    /// <summary>
    /// Asks the server for the address of the web page on which the player signs in with an identity provider. After signing
    /// in, the browser is sent on to <c>redirect</c>.
    /// </summary>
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

    /// <summary>Lets the server ask the identity provider who has signed in, and returns a proof of that.</summary>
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

    /// <summary>Sends a request signed with the player's key, which proves who he is.</summary>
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
    /// <param name="target">The part of the service that has the method: "account", "items" or "machines".</param>
    /// <param name="hasFile">True if the call transfers a file, and may take longer.</param>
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
            // Logs in again, because a login is valid only for some hours.
            await LogIn(country);
            return await Ask(Send, seconds, mayRepeat);
        }

        async Task<T?> Send(string at, CancellationToken end)
        {
            using HttpRequestMessage message = new(HttpMethod.Post, $"{at}/{target}/{name}")
            {
                Content = transfer.Send(
                    JsonSerializer.SerializeToUtf8Bytes(arguments, WireJson.Options)
                ),
            };
            message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", ticket);
            return await Read<T>(
                await http.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, end),
                end
            );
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
        // This status means that the server machine can't answer, because another one of its cluster has just stopped.
        // EnsureSuccessStatusCode throws an exception, and the caller then tries again.
        if (answer.StatusCode == HttpStatusCode.ServiceUnavailable)
            answer.EnsureSuccessStatusCode();
        if (!answer.IsSuccessStatusCode)
            throw new BackendException(
                $"The server answers {answer.ReasonPhrase}",
                (int)answer.StatusCode
            );
        return JsonSerializer.Deserialize<T>(
            await transfer.Read(answer.Content, end),
            WireJson.Options
        );
    }

    /// <summary>Sends a request to the machine that answered last, and if that fails to the others in turn.</summary>
    /// <param name="request">Sends the request to the address that it is given.</param>
    /// <param name="mayRepeat">True if it does no harm when the request arrives twice.</param>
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
    /// Switches to the next server machine in the list if <c>from</c>, the present one, doesn't answer. Other players' games
    /// choose the same one, so players who shared a room meet there again.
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
