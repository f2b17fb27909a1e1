namespace Vostrane.Server;

/// <summary>Keeps the list of all machines that accept players, with the rooms on each. There is only one such grain.</summary>
public interface IMeetingGrain : IGrainWithIntegerKey
{
    /// <summary>Stores a machine's room list, and returns those of the other machines by their addresses.</summary>
    /// <param name="machine">Address at which players reach the machine.</param>
    Task<Dictionary<string, byte[]>> Exchange(string machine, byte[] rooms);
}
