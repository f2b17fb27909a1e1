namespace Vostrane.Backend;

/// <summary>
/// Stores files in a folder, writing them in the background. Each file is written completely or not at all, and only in its
/// newest version. Without a folder the files are kept in memory until the game ends.
/// </summary>
sealed class ServiceFiles(string? folder, Action<string> complain) : IFileStore
{
    /// <summary>
    /// Files that still have to be written, or deleted if their contents are null. They are in the order of their last
    /// change, so a file is written before others that refer to it.
    /// </summary>
    readonly OrderedDictionary<string, byte[]?> unwritten = [];
    readonly Lock gate = new();
    Task work = Task.CompletedTask;

    public byte[]? Read(string name)
    {
        lock (gate)
            if (unwritten.TryGetValue(name, out byte[]? bytes))
                return bytes;
        return folder != null && File.Exists(PathOf(name)) ? File.ReadAllBytes(PathOf(name)) : null;
    }

    public void Write(string name, byte[] bytes) => Change(name, bytes);

    Task<byte[]?> IFileStore.Read(string name) => Task.FromResult(Read(name));

    Task IFileStore.Write(string name, byte[] bytes)
    {
        Change(name, bytes);
        return Task.CompletedTask;
    }

    Task IFileStore.Delete(string name)
    {
        Change(name, null);
        return Task.CompletedTask;
    }

    void Change(string name, byte[]? bytes)
    {
        lock (gate)
        {
            unwritten.Remove(name);
            unwritten.Add(name, bytes);
            if (folder != null && work.IsCompleted)
                work = Task.Run(WriteAll);
        }
    }

    string PathOf(string name) => Path.Combine(folder!, name);

    void WriteAll()
    {
        while (true)
        {
            string name;
            byte[]? bytes;
            lock (gate)
            {
                if (unwritten.Count == 0)
                {
                    // All files are written. Clear the background task under the lock, so that the next changed file starts a
                    // new one.
                    work = Task.CompletedTask;
                    return;
                }
                (name, bytes) = unwritten.GetAt(0);
            }
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(PathOf(name))!);
                if (bytes == null)
                    File.Delete(PathOf(name));
                else
                    FileSet.WriteWhole(PathOf(name), bytes);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Give up for now. The file stays in the list of unwritten ones, and is tried again when the next file is
                // stored.
                complain($"The account can't be kept in {PathOf(name)}: {e.Message}");
                lock (gate)
                    work = Task.CompletedTask;
                return;
            }
            lock (gate)
                if (unwritten.TryGetValue(name, out byte[]? newest) && newest == bytes)
                    unwritten.Remove(name);
        }
    }

    /// <summary>Waits until all files are on the disk, or can't be written.</summary>
    public void Finish()
    {
        Task all;
        lock (gate)
            all = work;
        all.Wait();
    }
}
