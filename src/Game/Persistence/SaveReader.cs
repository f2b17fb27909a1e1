namespace Vostrane.Game;

/// <summary>
/// Reads the contents of a save folder. Points and garage belong together: if either is damaged, <see cref="Damaged"/> is
/// true, and an older copy of both should be used.
/// </summary>
sealed class SaveReader
{
    public const string OrdersFile = "orders.json";

    readonly FileSet files;
    readonly bool asItIs;

    public PlayerData3? Main { get; }
    public PlayerData? First { get; }
    public PlayerData2? Second { get; }
    public PlayerGarageData? Garage { get; }
    public List<Order> Orders { get; }
    public bool Damaged { get; private set; }

    /// <summary>Whether the garage was read from its compressed file.</summary>
    public bool IsGaragePacked { get; }

    /// <summary>Faults found in damaged files, for the log.</summary>
    public List<string> Problems { get; } = [];

    /// <summary>Whether the folder has no save at all, not even a damaged one.</summary>
    public bool Empty => !Damaged && Main == null && First == null && Garage == null;

    /// <summary>Reads the save in a folder.</summary>
    /// <param name="files">The save folder.</param>
    /// <param name="asItIs">True to accept damaged files as long as they can be read at all.</param>
    public SaveReader(FileSet files, bool asItIs = false)
    {
        this.files = files;
        this.asItIs = asItIs;
        bool damaged = false;
        Main = Read<PlayerData3>("playerInfo3.dat", "Local data 3", "Local data 3", ref damaged);
        if (Main is { containsOldData: true })
            (First, Second) = (Main.data1, Main.data2);
        else
        {
            // Older saves have PlayerData and PlayerData2 in separate files, not inside PlayerData3.
            First = Read<PlayerData>("playerInfo.dat", "Local data 1", "Local data", ref damaged);
            Second = Read<PlayerData2>(
                "playerInfo2.dat",
                "Local data 2",
                "Local data 2",
                ref damaged
            );
        }

        // The garage is stored in two files, compressed and not; one undamaged file is enough.
        bool garageDamaged = false;
        Garage = Read(
            "garageData.dat.gzip",
            "Local archived data garage",
            "Local archived data",
            Unpack,
            ref garageDamaged
        );
        var plain = Read<PlayerGarageData>(
            "garageData.dat",
            "Local data garage",
            "Local garage data",
            ref garageDamaged
        );
        IsGaragePacked = Garage != null && !(plain?.Version > Garage.Version);
        if (!IsGaragePacked)
            Garage = plain;
        Orders = Read(OrdersFile, "Local orders", "Local orders", Order.ReadAll, ref damaged) ?? [];
        Damaged = damaged || Garage == null && garageDamaged;
    }

    static PlayerGarageData Unpack(byte[] bytes) =>
        RecordReader.Read<PlayerGarageData>(Zlib.Decompress(RecordReader.Read<byte[]>(bytes)));

    T? Read<T>(string name, string inLog, string inDiary, ref bool damaged)
        where T : class => Read(name, inLog, inDiary, RecordReader.Read<T>, ref damaged);

    T? Read<T>(string name, string inLog, string inDiary, Func<byte[], T> parse, ref bool damaged)
        where T : class
    {
        try
        {
            byte[]? bytes = files.Read(name, out bool whole);
            if (bytes == null && whole)
                return null;
            if (bytes is not { Length: > 1 })
                throw new InvalidDataException("It is missing or empty.");
            if (!whole && !asItIs)
                throw new InvalidDataException("It is not as it was written.");
            T record = parse(bytes);
            Check(record);
            Log.Info($"Loaded {name}, {bytes.Length} bytes");
            return record;
        }
        catch (Exception e)
            when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            string path = Path.Combine(files.Folder, name);
            Log.Error($"{inLog} failed to load, going for iCloud. {path}: {e.Message}");
            Problems.Add($"{inDiary} deemed corrupted, exception was {e.Message}");
            damaged = true;
            return null;
        }
    }

    /// <summary>
    /// Checks a record that was loaded from a save. Throws an <see cref="InvalidDataException"/> if it is incomplete: for
    /// example, if the table of counters in <see cref="PlayerData3"/> is missing.
    /// </summary>
    public static void Check(object record)
    {
        if (record is PlayerData3 main)
        {
            if (main.auxData?.GetLength(0) < 30 || !(main.auxData?.GetLength(1) >= 40))
                throw new InvalidDataException("Its counters are missing.");
            if (main.containsOldData && (main.data1 == null || main.data2 == null))
                throw new InvalidDataException("Its older records are missing.");
            main.FillMissing();
            if (main.progress is { } progress)
            {
                progress.missions ??= [];
                progress.goals?.Mend();
            }
        }
        if (record is PlayerGarageData garage)
        {
            if (garage.garageAuxValues is not { Length: > 10 })
                throw new InvalidDataException("Its counters are missing.");
            garage.RemoveDamaged();
        }
    }
}
