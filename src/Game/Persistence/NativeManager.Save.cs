namespace Vostrane.Game;

public partial class NativeManager
{
    // Pauses between saves, in seconds of game time.
    const float SaveGuard = 0.07f;
    const float BackupInterval = 1;

    /// <summary>Seconds of real time until a save that failed is tried again.</summary>
    const float RetryInterval = 10;

    readonly SaveWriter writer = new();

    /// <summary>Saves are refused while this is not set: the records are about to be replaced.</summary>
    bool saveable;

    /// <summary>Whether the load at the start has finished; saves are refused before.</summary>
    public static bool dataLoaded;

    /// <summary>True if this run neither reads nor writes the player's progress.</summary>
    public static bool isUnsaved;

    float lastSaveTime;
    bool lastBackupWas1;
    float lastBackupTime;
    bool postponed;

    /// <summary>Progress that older versions kept beside the save was added to it; the old copy is deleted once the save is on the disk.</summary>
    bool hasOldProgress;

    /// <summary>The next save that is on the disk makes what the first versions of the game left needless.</summary>
    bool hasFirstVersions;

    /// <summary>A player who comes back after so long is greeted.</summary>
    static readonly TimeSpan LongAbsence = TimeSpan.FromDays(14);
    bool wasAway;

    /// <summary>Whether the player comes back after a long time; asked again it is false.</summary>
    public bool TakeLongAbsence()
    {
        bool was = wasAway;
        wasAway = false;
        return was;
    }

    bool failed;
    int written;

    /// <summary>The save folder could not be read, so it must not replace a good copy.</summary>
    bool saveIsDamaged;
    double retryTime;

    /// <summary>Changes that belong together are being made.</summary>
    bool isChanging;

    /// <summary>Orders that aren't handed over yet.</summary>
    internal List<Order> openOrders { get; private set; } = [];

    static string SaveFolder(string backup = "") => Path.Combine(DataFolder.Path, backup, "beta");

    /// <summary>
    /// Saves everything. A save that comes too soon after the last one, or while the records are being loaded, is made a
    /// little later.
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

    /// <summary>Saves changes that ask for no save of their own: kilometres, dirt, damage, and progress on goals.</summary>
    void SaveBeforeLeaving()
    {
        if (CanSave)
            SaveData(false, false);
    }

    /// <summary>Makes changes that belong together: no save knows only some of them, whatever they ask for.</summary>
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

    /// <summary>Saves and waits for the disk; false if it doesn't have it. A run that keeps nothing has nothing to wait for.</summary>
    internal bool SaveNow()
    {
        if (isUnsaved)
            return true;
        SaveDataN(false);
        writer.Finish();
        return !postponed && !writer.HasFailed;
    }

    /// <summary>The load at the start is over, and what it brought has settled.</summary>
    internal bool IsReady => isUnsaved || saveable && dataLoaded;

    /// <summary>A garage that was never saved, neither here nor with the account.</summary>
    bool IsNewGarage => !HasVehicles && garageData.Version == 0;

    bool HasVehicles => garageData.ownedVehicles is { Count: > 0 };

    /// <summary>
    /// An empty garage must not replace one with vehicles. Only an order is saved with it: that comes before the payment,
    /// and may be for the player's first vehicle.
    /// </summary>
    bool CanSave => !isUnsaved && IsReady && (HasVehicles || openOrders.Count > 0);

    /// <summary>Copies the present records and has them written on another thread.</summary>
    void SaveDataN(bool localOnly)
    {
        if (!CanSave)
        {
            int vehicles = garageData.ownedVehicles?.Count ?? 0;
            string why =
                $"Not saved, saveable = {saveable}, dataLoaded = {dataLoaded}, vehicles = {vehicles}";
            // Right after the load it is only a matter of a second. A garage that was never saved has yet to get the vehicle
            // that brings the first save; one that was has lost its vehicles.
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
        // An empty garage stays older than any other copy.
        if (HasVehicles)
            garageData.Version++;
        FileSet? backup = saveIsDamaged ? null : BackupFiles();
        writer.Post(
            new(
                new(SaveFolder()),
                RecordWriter.Write(PlayerData3),
                garageData.ForFile(),
                Order.Write(openOrders),
                backup,
                localOnly
            )
        );
        Log.Info($"Saved score {PlayerData3.data1!.score}");
    }

    /// <summary>Puts the two older records into the main one.</summary>
    void SetNewPlayerData()
    {
        PlayerData3.data1 = PlayerData;
        PlayerData3.data2 = PlayerData2;
        PlayerData3.containsOldData = true;
    }

    /// <summary>The folder that takes a copy of the last save before the next replaces it; none if one was just made.</summary>
    FileSet? BackupFiles()
    {
        float now = (float)Clock.Time;
        if (now < lastBackupTime + BackupInterval)
            return null;
        lastBackupTime = now;
        lastBackupWas1 = !lastBackupWas1;
        return new(SaveFolder(lastBackupWas1 ? "backup1" : "backup2"));
    }

    /// <summary>Makes up for saves that were held back or failed, and tells the player about a failure once.</summary>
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

    /// <summary>Finishes all saves before the game ends: makes one that was held back, and waits until the disk has everything.</summary>
    public void FinishSaves()
    {
        if ((postponed || failed) && CanSave)
            SaveDataN(false);
        writer.Finish();
    }

    /// <summary>Refuses saves for a second, while loaded records settle.</summary>
    System.Collections.IEnumerator SaveTimeout()
    {
        saveable = false;
        yield return Wait.RealSeconds(1);
        saveable = true;
    }

    /// <summary>Removes the player's saves and their copies; the records in memory stay.</summary>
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

    /// <summary>Saves lie aside that this machine had before it came to another account.</summary>
    public static bool HasSavesAside => Directory.Exists(AsideFolder);

    /// <summary>Puts the saves aside, so that the next start takes the account's. This run saves no more.</summary>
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

    /// <summary>Puts the saves aside, so that the next start is a new player's first. The settings stay.</summary>
    public static void StartAnew()
    {
        PutSavesAside();
        foreach (string key in progressKeys)
            Preferences.Delete(key);
        Preferences.Save();
    }

    /// <summary>Takes the saves that lie aside in the place of the present ones, which are put aside.</summary>
    public static void TakeSavesBack()
    {
        string taken = AsideFolder + ".taken";
        Directory.Move(AsideFolder, taken);
        PutSavesAside();
        Directory.Move(taken, SaveFolder());
        Preferences.SetBool(TakenBackKey, true);
        Preferences.Save();
    }

    /// <summary>Set until the next start: the saves here win against the account's newer copy.</summary>
    const string TakenBackKey = "savesTakenBack";

    /// <summary>Removes the saves for good. This run saves no more.</summary>
    public static void DeleteSaves()
    {
        dataLoaded = false;
        DebugDeleteAllData();
        if (HasSavesAside)
            Directory.Delete(AsideFolder, true);
    }

    /// <summary>Makes this copy of the records win against every older one.</summary>
    public void IncrementVersionBy100k()
    {
        Log.Info($"Data versions were {PlayerData3.Version} {garageData.Version}");
        PlayerData3.Version += 100_000;
        garageData.Version += 100_000;
        Log.Info($"Data versions are now {PlayerData3.Version} {garageData.Version}");
        SaveData(false, false);
    }
}
