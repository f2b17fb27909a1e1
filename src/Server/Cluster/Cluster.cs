using System.Net.Sockets;
using Orleans.Runtime;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// Membership of this machine in a cluster: it tells the others of its rooms, knows theirs, and notices at once when
/// another one's program has ended.
/// </summary>
sealed class Cluster(
    ServerOptions options,
    RoomServer rooms,
    IGrainFactory grains,
    IClusterMembershipService members,
    ILocalSiloDetails self,
    ILogger<Cluster> log
) : IAsyncDisposable
{
    static readonly TimeSpan pause = TimeSpan.FromMilliseconds(250);

    readonly CancellationTokenSource end = new();
    Task work = Task.CompletedTask;

    /// <summary>
    /// The addresses of all machines that take players, with a space between two; empty for a single machine. They stand in a ring that
    /// is the same everywhere, and begin with this one: if it goes, all its players turn to the next.
    /// </summary>
    public string Machines { get; private set; } = "";

    /// <param name="port">The port on which players connect.</param>
    public void Begin(int port)
    {
        if (options.Redis != "")
            work = Task.WhenAll(
                Repeat(() => Exchange($"{options.Address}:{port}")),
                Repeat(RemoveEnded)
            );
    }

    async Task Repeat(Func<Task> step)
    {
        while (!end.IsCancellationRequested)
        {
            try
            {
                await step();
                await Task.Delay(pause, end.Token);
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (Exception e) when (e is OrleansException or TimeoutException)
            {
                // The machine that keeps the list has just gone; another one takes over.
                log.LogInformation(e, "The cluster changes");
            }
        }
    }

    async Task Exchange(string own)
    {
        Dictionary<string, byte[]> others = await grains
            .GetGrain<IMeetingGrain>(0)
            .Exchange(own, rooms.Announce());
        rooms.Learn(own, others);
        string[] ring = [.. others.Keys.Append(own).Order(StringComparer.Ordinal)];
        int place = Array.IndexOf(ring, own);
        Machines = others.Count == 0 ? "" : string.Join(' ', [.. ring[place..], .. ring[..place]]);
    }

    /// <summary>
    /// Tells the cluster of servers that have ended. A machine without power is noticed by its silence within seconds; where only the
    /// program is gone, its port refuses connections, and players needn't wait that long.
    /// </summary>
    async Task RemoveEnded()
    {
        foreach (var (address, member) in members.CurrentSnapshot.Members)
            if (
                member.Status == SiloStatus.Active
                && !address.Equals(self.SiloAddress)
                && await HasEnded(address)
            )
                await members.TryKill(address);
    }

    static async Task<bool> HasEnded(SiloAddress other)
    {
        using Socket socket = new(SocketType.Stream, ProtocolType.Tcp);
        using CancellationTokenSource patience = new(TimeSpan.FromSeconds(1));
        try
        {
            await socket.ConnectAsync(other.Endpoint, patience.Token);
            return false;
        }
        catch (SocketException e)
        {
            return e.SocketErrorCode == SocketError.ConnectionRefused;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }

    public async ValueTask DisposeAsync()
    {
        await end.CancelAsync();
        await work;
        end.Dispose();
    }
}
