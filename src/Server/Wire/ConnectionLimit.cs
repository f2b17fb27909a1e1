using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// Limits how many connections one address may hold open at the same time. A whole household may share the address, so the
/// player with the most has to close one.
/// </summary>
sealed class ConnectionLimit
{
    const int Most = 500;

    readonly Lock gate = new();

    /// <summary>The open connections by address, the oldest first.</summary>
    readonly Dictionary<string, List<ConnectionContext>> open = [];

    /// <summary>The account of each connection, by its id. Those without one count as one player.</summary>
    readonly ConcurrentDictionary<string, string> accounts = [];

    /// <summary>Notes which player has logged in on a connection.</summary>
    public void Note(string connection, string account) => accounts[connection] = account;

    /// <summary>Passes a connection on to the next step. It ends on return.</summary>
    public ConnectionDelegate Before(ConnectionDelegate next) =>
        async connection =>
        {
            string origin = Link.OriginOf((connection.RemoteEndPoint as IPEndPoint)?.Address);
            if (origin.Length > 0)
                Add(origin, connection)?.Abort();
            try
            {
                await next(connection);
            }
            finally
            {
                accounts.TryRemove(connection.ConnectionId, out _);
                lock (gate)
                    if (open.TryGetValue(origin, out List<ConnectionContext>? all))
                    {
                        all.Remove(connection);
                        if (all.Count == 0)
                            open.Remove(origin);
                    }
            }
        };

    /// <summary>Adds a connection, and returns the one that has to go if there are too many.</summary>
    ConnectionContext? Add(string origin, ConnectionContext connection)
    {
        lock (gate)
        {
            if (!open.TryGetValue(origin, out List<ConnectionContext>? all))
                open[origin] = all = [];
            all.Add(connection);
            if (all.Count <= Most)
                return null;
            ConnectionContext surplus = all.GroupBy(one =>
                    accounts.GetValueOrDefault(one.ConnectionId, "")
                )
                .MaxBy(Enumerable.Count)!
                .First();
            all.Remove(surplus);
            return surplus;
        }
    }
}
