namespace Vostrane.Server;

/// <summary>Keeps the machines' lists in memory only: after a crash, the machines send them again within a moment.</summary>
sealed class MeetingGrain(TimeProvider clock) : Grain, IMeetingGrain
{
    /// <summary>Time without a message after which a machine is dropped from the list.</summary>
    static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(3);

    readonly Dictionary<string, (byte[] Rooms, DateTimeOffset Heard)> machines = [];

    public Task<Dictionary<string, byte[]>> Exchange(string machine, byte[] rooms)
    {
        DateTimeOffset now = clock.GetUtcNow();
        machines[machine] = (rooms, now);
        return Task.FromResult(
            machines
                .Where(known => known.Key != machine && now - known.Value.Heard < longestSilence)
                .ToDictionary(static known => known.Key, static known => known.Value.Rooms)
        );
    }
}
