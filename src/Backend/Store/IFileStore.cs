namespace Vostrane.Backend;

/// <summary>Storage for the service's files: a folder, or a database table that several servers share.</summary>
public interface IFileStore
{
    /// <summary>Reads a file's contents; null if there is no such file.</summary>
    Task<byte[]?> Read(string name);

    Task Write(string name, byte[] bytes);

    Task Delete(string name);
}
