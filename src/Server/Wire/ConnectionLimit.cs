using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// Limits how many connections one address may hold open at the same time, before anything else is done for them. A whole
/// household may share the address.
/// </summary>
sealed class ConnectionLimit
{
    const int Most = 500;

    /// <summary>Number of open connections by address.</summary>
    readonly ConcurrentDictionary<string, int> open = [];

    /// <summary>Passes a connection on to the next step, unless there are too many from its address. It ends on return.</summary>
    public ConnectionDelegate Before(ConnectionDelegate next) =>
        async connection =>
        {
            string origin = Link.OriginOf((connection.RemoteEndPoint as IPEndPoint)?.Address);
            if (origin == "")
            {
                await next(connection);
                return;
            }
            try
            {
                if (open.AddOrUpdate(origin, 1, static (_, count) => count + 1) <= Most)
                    await next(connection);
            }
            finally
            {
                open.AddOrUpdate(origin, 0, static (_, count) => count - 1);
                open.TryRemove(KeyValuePair.Create(origin, 0));
            }
        };
}
