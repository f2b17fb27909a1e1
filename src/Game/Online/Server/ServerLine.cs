using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.WebSockets;
using System.Runtime.CompilerServices;
using System.Security.Cryptography.X509Certificates;
using Vostrane.Backend;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>The connection to a server for many players: it proves who the player is, and carries his calls.</summary>
public sealed class ServerLine : IDisposable
{
    /// <summary>The port of servers whose address names none.</summary>
    const int UsualPort = 47121;

    /// <summary>Seconds for a call, and for one that carries a file.</summary>
    const double LongestCall = 15;
    const double LongestTransfer = 180;

    readonly string address;
    readonly PlayerKey key;
    readonly KnownServers known;
    readonly HttpClient http;

    /// <summary>The hash of the certificate that the server showed last.</summary>
    byte[] certificate = [];
    string country = "";
    string ticket = "";

    /// <param name="server">A name or an address, if need be with a port behind a colon.</param>
    public ServerLine(string server, PlayerKey key, KnownServers known)
    {
        address = server.Contains(':') ? server : $"{server}:{UsualPort}";
        (this.key, this.known) = (key, known);
        SocketsHttpHandler handler = new() { ConnectTimeout = TimeSpan.FromSeconds(5) };
        handler.SslOptions.RemoteCertificateValidationCallback = (_, shown, _, errors) =>
        {
            certificate = shown == null ? [] : KnownServers.HashOf(shown);
            return known.IsTrusted(address, shown, errors);
        };
        http = new(handler)
        {
            BaseAddress = new($"https://{address}/"),
            Timeout = Timeout.InfiniteTimeSpan,
        };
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

    /// <summary>Sends a request with the proof that this is the owner of the key.</summary>
    async Task<T> Prove<T>(string request)
    {
        byte[] challenge = await Ask(
            static (http, end) => http.GetFromJsonAsync<byte[]>("challenge", end),
            LongestCall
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
            async (http, end) =>
                await Read<T>(await http.PostAsJsonAsync(request, proof, end), end),
            LongestCall
        );
    }

    /// <summary>Calls a method on the server.</summary>
    /// <param name="target">"account" or "items".</param>
    /// <param name="hasFile">The call carries a file, and may take its time.</param>
    public async Task<T> Call<T>(string target, string name, object?[] arguments, bool hasFile)
    {
        double seconds = hasFile ? LongestTransfer : LongestCall;
        string was = ticket;
        try
        {
            return await Ask(Send, seconds);
        }
        catch (BackendException e) when (e.Code == (int)HttpStatusCode.Unauthorized && was != "")
        {
            // Tickets last for some hours.
            await LogIn(country);
            return await Ask(Send, seconds);
        }

        async Task<T?> Send(HttpClient http, CancellationToken end)
        {
            using HttpRequestMessage message = new(HttpMethod.Post, $"{target}/{name}")
            {
                Content = JsonContent.Create(arguments, null, WireJson.Options),
            };
            message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", ticket);
            return await Read<T>(await http.SendAsync(message, end), end);
        }
    }

    static async Task<T?> Read<T>(HttpResponseMessage response, CancellationToken end)
    {
        using HttpResponseMessage answer = response;
        if (answer.StatusCode == HttpStatusCode.Conflict)
        {
            Refusal? refusal = await answer.Content.ReadFromJsonAsync<Refusal>(end);
            throw new BackendException(refusal!.Message, refusal.Code);
        }
        if (!answer.IsSuccessStatusCode)
            throw new BackendException(
                $"The server answers {answer.ReasonPhrase}",
                (int)answer.StatusCode
            );
        return await answer.Content.ReadFromJsonAsync<T>(WireJson.Options, end);
    }

    async Task<T> Ask<T>(Func<HttpClient, CancellationToken, Task<T?>> request, double seconds)
    {
        using CancellationTokenSource end = new(TimeSpan.FromSeconds(seconds));
        try
        {
            return (await request(http, end.Token))!;
        }
        catch (Exception e)
            when (e is HttpRequestException or OperationCanceledException or IOException)
        {
            throw new BackendException(
                $"The server {address} can't be reached: {e.Message}",
                BackendException.Unreachable
            );
        }
    }

    /// <summary>Connects to the server's rooms; null if it can't be reached.</summary>
    public async Task<Link?> OpenRooms()
    {
        ClientWebSocket socket = new();
        socket.Options.SetRequestHeader("Authorization", $"Bearer {ticket}");
        socket.Options.RemoteCertificateValidationCallback = (_, shown, _, errors) =>
            known.IsTrusted(address, shown, errors);
        using CancellationTokenSource end = new(TimeSpan.FromSeconds(5));
        try
        {
            await socket.ConnectAsync(new Uri($"wss://{address}/rooms"), end.Token);
            return new WebSocketLink(socket, address);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException)
        {
            socket.Dispose();
            return null;
        }
    }

    public void Dispose() => http.Dispose();
}
