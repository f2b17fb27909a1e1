using System.Net.Sockets;
using Orleans.Runtime;
using Vostrane.Rooms;

namespace Vostrane.Server;

/// <summary>
/// Connects this machine with the others of a cluster: they exchange their room lists, and notice quickly when one of them
/// has stopped.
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
    /// Addresses of all machines that accept players, separated by spaces; empty for a single machine. This machine comes
    /// first, and the others follow in a fixed cyclic order. If this machine fails, all its players change to the next one in
    /// the list.
    /// </summary>
    public string Machines { get; private set; } = "";

    /// <summary>Begins to exchange room lists with the other machines, if this one belongs to a cluster.</summary>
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
                // The machine that kept the cluster's lists of rooms has stopped. Another one takes over, so the next
                // exchange of lists will succeed.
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
    /// Removes stopped servers from the cluster. A machine without power is noticed within seconds because it is silent. If
    /// only the program has ended, its port refuses connections, so it can be removed sooner.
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
