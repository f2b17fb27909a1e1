using System.Buffers.Text;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Web;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// Lets the player sign in with an identity provider in his browser, which sends the answer back to the game on this machine.
/// </summary>
public static class ProviderSignIn
{
    /// <summary>Time that the player has to sign in in his browser.</summary>
    static readonly TimeSpan patience = TimeSpan.FromMinutes(5);

    /// <summary>Opens the sign-in page and returns a proof of who the player is, which only his server can read.</summary>
    /// <param name="open">Opens a page in the player's browser.</param>
    /// <param name="done">Text that the browser shows at the end.</param>
    public static async Task<string> Ask(ServerLine line, Action<string> open, string done)
    {
        string verifier = NewSecret();
        string state = NewSecret();
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        string redirect = $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/";
        open(await line.SignInPage(redirect, SignInCode.ChallengeFor(verifier), state));
        using CancellationTokenSource end = new(patience);
        try
        {
            while (true)
                if (await Hear(listener, state, done, end.Token) is { } code)
                    return await line.ProveSignIn(new(code, verifier, redirect));
        }
        catch (OperationCanceledException)
        {
            throw new BackendException("Nobody has signed in");
        }
    }

    static string NewSecret() => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));

    /// <summary>
    /// Waits for a request from the browser, and returns the sign-in code that it contains. Returns null for any other
    /// request: browsers also ask for icons, and other pages might send something.
    /// </summary>
    static async Task<string?> Hear(
        TcpListener listener,
        string state,
        string done,
        CancellationToken end
    )
    {
        using TcpClient browser = await listener.AcceptTcpClientAsync(end);
        using CancellationTokenSource slow = CancellationTokenSource.CreateLinkedTokenSource(end);
        slow.CancelAfter(TimeSpan.FromSeconds(5));
        try
        {
            using StreamReader reader = new(browser.GetStream());
            string? request = await reader.ReadLineAsync(slow.Token);
            // Reads the request's first line, such as "GET /?code=...&state=... HTTP/1.1".
            if (request?.Split(' ') is not ["GET", var path, _])
                return null;
            var query = HttpUtility.ParseQueryString(path[(path.IndexOf('?') + 1)..]);
            bool isOurs = query["state"] == state;
            string page = isOurs ? $"<!doctype html><meta charset=utf-8><p>{done}</p>" : "";
            string answer =
                $"HTTP/1.1 {(isOurs ? "200 OK" : "404 Not Found")}\r\nContent-Type: text/html\r\nContent-Length: {Encoding.UTF8.GetByteCount(page)}\r\nConnection: close\r\n\r\n{page}";
            await browser.GetStream().WriteAsync(Encoding.UTF8.GetBytes(answer), slow.Token);
            if (isOurs && query["code"] == null)
                throw new BackendException($"The provider refuses: {query["error"]}");
            return isOurs ? query["code"] : null;
        }
        catch (Exception e)
            when (e is IOException
                || e is OperationCanceledException && !end.IsCancellationRequested
            )
        {
            return null;
        }
    }
}
