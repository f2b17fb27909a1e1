namespace Vostrane.Server;

/// <summary>The list of all machines that take players, with the rooms on each. There is one.</summary>
public interface IMeetingGrain : IGrainWithIntegerKey
{
    /// <summary>Takes the list of a machine's rooms, and answers those of the others by their addresses.</summary>
    /// <param name="machine">The address at which players reach the machine.</param>
    Task<Dictionary<string, byte[]>> Exchange(string machine, byte[] rooms);
}
