namespace Vostrane.Game;

public partial class NativeManager
{
    // Least seconds of game time between two saves (SaveGuard), and between two backup copies (BackupInterval).
    const float SaveGuard = 0.07f;
    const float BackupInterval = 1;

    /// <summary>Seconds of real time until a save that failed is tried again.</summary>
    const float RetryInterval = 10;

    readonly SaveWriter writer = new();

    /// <summary>
    /// True from one second after the save was read, when all components have taken over the loaded data. Nothing can be
    /// saved before that.
    /// </summary>
    bool saveable;

    /// <summary>Whether the save has been loaded after the start. Until then saves are refused.</summary>
    public static bool dataLoaded;

    /// <summary>True if this run neither reads nor writes the player's progress.</summary>
    public static bool isUnsaved;

    float lastSaveTime;
    bool lastBackupWas1;
    float lastBackupTime;
    bool postponed;

    /// <summary>
    /// True if progress was taken over from files of older versions of the game. Those files are deleted once the next save
    /// is on the disk.
    /// </summary>
    bool hasOldProgress;

    /// <summary>
    /// True if data from the game's first versions exist. They are marked as taken once the next save is on the disk.
    /// </summary>
    bool hasFirstVersions;

    /// <summary>Absence after which the player is welcomed back.</summary>
    static readonly TimeSpan LongAbsence = TimeSpan.FromDays(14);
    bool wasAway;

    /// <summary>Whether the player has returned after a long absence. Only the first call returns true.</summary>
    public bool TakeLongAbsence()
    {
        bool was = wasAway;
        wasAway = false;
        return was;
    }

    bool failed;
    int written;

    /// <summary>True if the save folder couldn't be read. It must not replace a good backup copy then.</summary>
    bool saveIsDamaged;
    double retryTime;

    /// <summary>True while <see cref="SaveTogether"/> makes changes that must all be in the same save.</summary>
    bool isChanging;

    /// <summary>Orders in the game's shop that are stored in the save, because the player hasn't received the goods yet.</summary>
    internal IReadOnlyList<Order> openOrders => orders;
    List<Order> orders = [];

    /// <summary>Keeps an order in all further saves until it is closed.</summary>
    internal void Open(Order order) => orders.Add(order);

    internal void Close(Order order) => orders.Remove(order);

    static string SaveFolder(string backup = "") => Path.Combine(DataFolder.Path, backup, "beta");

    /// <summary>
    /// Saves everything, and uploads it unless <c>localOnly</c> is true. A save that follows another too soon is delayed a
    /// little, unless <c>force</c> is true.
    /// </summary>
    public static void SaveData(bool localOnly, bool force)
    {
        if (_instance == null)
        {
            Log.Error("No NativeMan Instance ot save data");
            return;
        }
        if (isUnsaved || _instance.isChanging)
            return;
        float now = (float)Clock.Time;
        float last = _instance.lastSaveTime;
        if (!force && last > 0.1f && now - last < SaveGuard)
        {
            Log.Warning("Not saving");
            _instance.postponed = true;
            return;
        }
        Log.Warning("saving");
        _instance.SaveDataN(localOnly);
        _instance.lastSaveTime = now;
    }

    /// <summary>Saves changes that don't cause a save by themselves: distance driven, dirt, damage, and progress on goals.</summary>
    void SaveBeforeLeaving()
    {
        if (CanSave)
            SaveData(false, false);
    }

    /// <summary>Makes several changes without saving in between, so that a save contains either all of them or none.</summary>
    public static void SaveTogether(Action change)
    {
        if (_instance is { } saves)
            saves.isChanging = true;
        try
        {
            change();
        }
        finally
        {
            if (_instance is { } all)
                all.isChanging = false;
        }
        SaveData(false, true);
    }

    /// <summary>
    /// Saves and waits until the data are on the disk. Returns false if that failed, and always true in runs that save
    /// nothing.
    /// </summary>
    internal bool SaveNow()
    {
        if (isUnsaved)
            return true;
        SaveDataN(false);
        writer.Finish();
        return !postponed && !writer.HasFailed;
    }

    /// <summary>Whether the save has been loaded and changes can be saved.</summary>
    internal bool IsReady => isUnsaved || saveable && dataLoaded;

    /// <summary>Whether the garage is empty and was never saved, neither here nor in the account.</summary>
    bool IsNewGarage => !HasVehicles && garageData.Version == 0;

    bool HasVehicles => garageData.ownedVehicles is { Count: > 0 };

    /// <summary>
    /// Whether saving is allowed. An empty garage must not replace one with vehicles, except to save an open order: that
    /// happens before the payment, and the order may be for the player's first vehicle.
    /// </summary>
    bool CanSave => !isUnsaved && IsReady && (HasVehicles || openOrders.Count > 0);

    /// <summary>
    /// Copies the player's data and lets another thread save them. They are uploaded too, unless <c>localOnly</c> is true.
    /// </summary>
    void SaveDataN(bool localOnly)
    {
        if (!CanSave)
        {
            int vehicles = garageData.ownedVehicles?.Count ?? 0;
            string why =
                $"Not saved, saveable = {saveable}, dataLoaded = {dataLoaded}, vehicles = {vehicles}";
            // Not saving is normal just after loading, and in a new garage without its first vehicle. It is an error only if
            // a garage that was saved before has lost its vehicles.
            if (dataLoaded && (vehicles > 0 || garageData.Version == 0))
                Log.Info(why);
            else
                Log.Error(why);
            postponed = true;
            return;
        }
        postponed = false;
        SetNewPlayerData();
        PlayerData.utcTimestamp = DateTime.UtcNow;
        PlayerData3.Version++;
        // The version of an empty garage doesn't grow, so that every copy with vehicles counts as newer.
        if (HasVehicles)
            garageData.Version++;
        FileSet? backup = saveIsDamaged ? null : BackupFiles();
        writer.Post(
            new(
                new(SaveFolder()),
                RecordWriter.Write(PlayerData3),
                garageData.ForFile(),
                Order.Write(orders),
                backup,
                localOnly
            )
        );
        Log.Info($"Saved score {PlayerData3.data1!.score}");
    }

    /// <summary>Stores PlayerData and PlayerData2 inside PlayerData3, so that one file contains all three.</summary>
    void SetNewPlayerData()
    {
        PlayerData3.data1 = PlayerData;
        PlayerData3.data2 = PlayerData2;
        PlayerData3.containsOldData = true;
    }

    /// <summary>
    /// Backup folder to which the last save is copied before it is replaced; null if a backup was made a moment ago.
    /// </summary>
    FileSet? BackupFiles()
    {
        float now = (float)Clock.Time;
        if (now < lastBackupTime + BackupInterval)
            return null;
        lastBackupTime = now;
        lastBackupWas1 = !lastBackupWas1;
        return new(SaveFolder(lastBackupWas1 ? "backup1" : "backup2"));
    }

    /// <summary>Repeats saves that were delayed or have failed, and tells the player about a failure once.</summary>
    void WatchSaves()
    {
        if (writer.TakeFailure() is { } failure)
        {
            Log.Error($"The game can't be saved in {SaveFolder()}: {failure.Message}");
            if (!failed)
                Tell(IsDiskFull(failure) ? "saveFailedDiskFull" : "saveFailed");
            failed = true;
            retryTime = Clock.RealTime + RetryInterval;
        }
        else if (written != writer.Written)
        {
            written = writer.Written;
            failed = saveIsDamaged = false;
        }
        if (writer.TakeStored() is { } stored)
        {
            if (hasOldProgress)
                OldProgress.Delete();
            if (hasFirstVersions)
                FirstVersions.MarkAsTaken();
            hasOldProgress = hasFirstVersions = false;
            Upload(stored);
        }
        bool due = postponed && Clock.Time - lastSaveTime >= SaveGuard;
        if (CanSave && (due || failed && Clock.RealTime >= retryTime))
            SaveData(false, true);
    }

    static bool IsDiskFull(Exception failure) =>
        failure is IOException { HResult: 28 or 122 or unchecked((int)0x80070070) };

    /// <summary>Finishes all saves before the game closes: makes a delayed one, and waits until everything is on the disk.</summary>
    public void FinishSaves()
    {
        if ((postponed || failed) && CanSave)
            SaveDataN(false);
        writer.Finish();
    }

    /// <summary>Refuses to save for one second after loading, until all components have read the loaded data.</summary>
    System.Collections.IEnumerator SaveTimeout()
    {
        saveable = false;
        yield return Wait.RealSeconds(1);
        saveable = true;
    }

    /// <summary>Deletes the player's saves and their backups from the disk, but not the records in memory.</summary>
    public static void DebugDeleteAllData()
    {
        string[] names =
        [
            "playerInfo.dat",
            "playerInfo2.dat",
            "playerInfo3.dat",
            "garageData.dat",
            "garageData.dat.gzip",
        ];
        if (_instance != null)
            _instance!.writer.Finish();
        foreach (string folder in new[] { "", "backup1", "backup2" })
        foreach (
            string place in new[] { Path.Combine(DataFolder.Path, folder), SaveFolder(folder) }
        )
            if (Directory.Exists(place))
            {
                new FileSet(place).Delete();
                foreach (string name in names)
                    File.Delete(Path.Combine(place, name));
            }
    }

    static string AsideFolder => Path.Combine(DataFolder.Path, "aside");

    /// <summary>
    /// Whether a separate folder has earlier saves that the player can get back. They are put there when he changes to
    /// another account, starts anew, or uses the save of another machine.
    /// </summary>
    public static bool HasSavesAside => Directory.Exists(AsideFolder);

    /// <summary>
    /// Moves the saves to a separate folder, so that the next start loads those of the account. Nothing more is saved in this
    /// run.
    /// </summary>
    public static void PutSavesAside()
    {
        _instance.Living()?.FinishSaves();
        dataLoaded = false;
        if (!Directory.Exists(SaveFolder()))
            return;
        if (HasSavesAside)
            Directory.Delete(AsideFolder, true);
        Directory.Move(SaveFolder(), AsideFolder);
        DebugDeleteAllData();
    }

    /// <summary>Preferences that belong to the player's progress, not to his settings.</summary>
    static readonly string[] progressKeys =
    [
        "FtueComplete",
        "taughtAboutCurrencies",
        "dailyInfoShown",
        "lastUsedDailyDate",
        "lastCompletedDailyDate",
        "freeCarMode",
        "freeUpgradeMode",
    ];

    /// <summary>Moves the saves to a separate folder, so that the next start begins as for a new player. The settings stay.</summary>
    public static void StartAnew()
    {
        PutSavesAside();
        foreach (string key in progressKeys)
            Preferences.Delete(key);
        Preferences.Save();
    }

    /// <summary>Exchanges the current saves and those kept in the separate folder.</summary>
    public static void TakeSavesBack()
    {
        string taken = AsideFolder + ".taken";
        Directory.Move(AsideFolder, taken);
        PutSavesAside();
        Directory.Move(taken, SaveFolder());
        Preferences.SetBool(TakenBackKey, true);
        Preferences.Save();
    }

    /// <summary>
    /// Name of the preference that is set when the player has taken old saves back. At the next start they then replace the
    /// newer copy in the account.
    /// </summary>
    const string TakenBackKey = "savesTakenBack";

    /// <summary>Deletes the saves for good. Nothing more is saved in this run.</summary>
    public static void DeleteSaves()
    {
        dataLoaded = false;
        DebugDeleteAllData();
        if (HasSavesAside)
            Directory.Delete(AsideFolder, true);
    }

    /// <summary>
    /// Raises the versions of the player's record and garage by 100,000, so that they replace all other copies. This is done
    /// when the player takes back saves that had been put aside.
    /// </summary>
    public void IncrementVersionBy100k()
    {
        Log.Info($"Data versions were {PlayerData3.Version} {garageData.Version}");
        PlayerData3.Version += 100_000;
        garageData.Version += 100_000;
        Log.Info($"Data versions are now {PlayerData3.Version} {garageData.Version}");
        SaveData(false, false);
    }
}
