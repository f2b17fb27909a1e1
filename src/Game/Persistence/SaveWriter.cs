namespace Vostrane.Game;

/// <summary>
/// Puts saves on the disk beside the running game, one after the other. While one is being written only the newest of
/// those that follow is kept: each holds everything.
/// </summary>
sealed class SaveWriter
{
    /// <summary>
    /// The player's record as it is stored, the garage, which nobody else may hold, the open orders, and the folder that
    /// first takes a copy of the save before this one.
    /// </summary>
    internal sealed record Save(
        FileSet Folder,
        byte[] Player,
        PlayerGarageData Garage,
        byte[] Orders,
        FileSet? Backup,
        bool LocalOnly
    );

    /// <summary>A save that has reached the disk, for copies elsewhere; the garage is packed.</summary>
    internal sealed record Stored(byte[] Player, byte[] Garage, bool LocalOnly);

    static readonly string[] backedUp =
    [
        "playerInfo.dat",
        "playerInfo2.dat",
        "playerInfo3.dat",
        "garageData.dat",
        SaveReader.OrdersFile,
    ];

    // The buffer for all saves: a full garage would cost a new large block each time.
    readonly ByteWriter bytes = new();
    readonly Lock gate = new();
    Task work = Task.CompletedTask;
    Save? next;
    Exception? failure;
    Stored? stored;

    /// <summary>Saves that have reached the disk.</summary>
    public int Written { get; private set; }

    public void Post(Save save)
    {
        lock (gate)
        {
            next =
                next is { Backup: not null } waiting && save.Backup == null
                    ? save with
                    {
                        Backup = waiting.Backup,
                    }
                    : save;
            if (work.IsCompleted)
                // Writes on a thread of its own, because the pool may be busy with the next level's files while the
                // game waits to end.
                work = Task.Factory.StartNew(
                    WriteAll,
                    CancellationToken.None,
                    TaskCreationOptions.LongRunning,
                    TaskScheduler.Default
                );
        }
    }

    /// <summary>Waits until everything posted is on the disk, or can't be put there.</summary>
    public void Finish()
    {
        Task all;
        lock (gate)
            all = work;
        all.Wait();
    }

    /// <summary>The reason why the last save did not reach the disk; told once.</summary>
    public Exception? TakeFailure() => Interlocked.Exchange(ref failure, null);

    public bool HasFailed => failure != null;

    /// <summary>The newest save on the disk, if it is newer than the last one that was asked for.</summary>
    public Stored? TakeStored() => Interlocked.Exchange(ref stored, null);

    void WriteAll()
    {
        while (true)
        {
            Save save;
            lock (gate)
            {
                if (next == null)
                {
                    // Set here, so that a save posted from now on starts its own run.
                    work = Task.CompletedTask;
                    return;
                }
                save = next;
                next = null;
            }
            try
            {
                Write(save);
                Written++;
                failure = null;
            }
            catch (Exception e)
            {
                failure = e;
            }
        }
    }

    void Write(Save save)
    {
        if (save.Backup != null)
            Copy(save.Folder, save.Backup);
        bytes.Clear();
        RecordWriter.Write(save.Garage, bytes);
        byte[] packed = Zlib.Compress(bytes.Written.Span);
        save.Folder.Replace(
            ("playerInfo3.dat", save.Player),
            ("garageData.dat", bytes.Written),
            ("garageData.dat.gzip", RecordWriter.Write(packed)),
            (SaveReader.OrdersFile, save.Orders)
        );
        stored = new(save.Player, packed, save.LocalOnly);
    }

    /// <summary>Copies the save as it stands, but never a damaged one over a good copy.</summary>
    static void Copy(FileSet from, FileSet to)
    {
        try
        {
            List<(string, ReadOnlyMemory<byte>)> files = [];
            foreach (string name in backedUp)
            {
                byte[]? bytes = from.Read(name, out bool whole);
                if (!whole)
                    return;
                if (bytes is { Length: > 1 })
                    files.Add((name, bytes));
            }
            if (files.Count > 1)
                to.Replace([.. files]);
        }
        catch (Exception e)
        {
            Log.Error($"Exception when backing up {e.Message}");
        }
    }
}
