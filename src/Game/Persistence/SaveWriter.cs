namespace Vostrane.Game;

/// <summary>
/// Writes saves to the disk on another thread, one after the other. If several wait, only the newest is written, because each
/// contains everything.
/// </summary>
sealed class SaveWriter
{
    /// <summary>
    /// A save to be written: the player's record in its file format, the garage (a copy that nobody else uses), the open
    /// orders, and the folder to which the previous save is copied first.
    /// </summary>
    internal sealed record Save(
        FileSet Folder,
        byte[] Player,
        PlayerGarageData Garage,
        byte[] Orders,
        FileSet? Backup,
        bool LocalOnly
    );

    /// <summary>A save that is on the disk, ready for upload. The garage is compressed.</summary>
    internal sealed record Stored(byte[] Player, byte[] Garage, bool LocalOnly);

    static readonly string[] backedUp =
    [
        "playerInfo.dat",
        "playerInfo2.dat",
        "playerInfo3.dat",
        "garageData.dat",
        SaveReader.OrdersFile,
    ];

    // Buffer reused for all saves, because a full garage would otherwise need a large new one each time.
    readonly ByteWriter bytes = new();
    readonly Lock gate = new();
    Task work = Task.CompletedTask;
    Save? next;
    Exception? failure;
    Stored? stored;

    /// <summary>Number of saves that have been written to the disk.</summary>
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
                // Uses a thread of its own. Those of the pool may be busy loading the next level while the closing game waits
                // for this save.
                work = Task.Factory.StartNew(
                    WriteAll,
                    CancellationToken.None,
                    TaskCreationOptions.LongRunning,
                    TaskScheduler.Default
                );
        }
    }

    /// <summary>Waits until all posted saves are on the disk, or have failed.</summary>
    public void Finish()
    {
        Task all;
        lock (gate)
            all = work;
        all.Wait();
    }

    /// <summary>Returns the error that kept the last save from the disk, and clears it; null if there is none.</summary>
    public Exception? TakeFailure() => Interlocked.Exchange(ref failure, null);

    public bool HasFailed => failure != null;

    /// <summary>Returns the newest save on the disk, but each one only once; null if there is no new one.</summary>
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
                    // There is nothing left to write, so this task ends. It is marked as finished while the lock is still
                    // held, so that the next save starts a new task.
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

    /// <summary>Copies the save to the backup folder, unless it is damaged and would replace a good copy.</summary>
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
