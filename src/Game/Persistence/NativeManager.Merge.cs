using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// The part of this class that loads the player's data when the game starts. It waits for the save on this machine and its
/// copy in the account, and uses the newer garage and the newer main record of the two.
/// </summary>
public partial class NativeManager
{
    /// <summary>True if the player doesn't want to wait for the account service any longer.</summary>
    bool breakout;

    /// <summary>True if this run of the game does without the copy of the save that is stored in the player's account.</summary>
    public bool offline { get; private set; }

    /// <summary>
    /// True if the account's copy or a daily backup has replaced the local save. If that was damaged, the player is told that
    /// his data were restored.
    /// </summary>
    bool isRescued;

    /// <summary>True if the account has no copy of the player's data.</summary>
    bool noICloudData;

    IEnumerator WaitForLoadingData()
    {
        breakout = false;
        yield return Wait.Until(() => loadedAllLocalData);

        double start = Clock.RealTime;
        bool told = false;
        bool asked = false;
        double patience = skipLocalData ? 80 : 40;
        while (!BackendLogin.Instance.AccountFiles.downloadedFiles && !breakout)
        {
            yield return null;
            double waited = Clock.RealTime - start;
            if (waited > 8 && !told)
            {
                // Notice shows the message that loading takes long. It returns false if there is no screen for it yet, and is
                // then called again in the next frame. The message isn't queued, because it would be outdated once the data
                // have arrived.
                told = Notice?.Invoke("filesLongTime") == true;
                if (told)
                    Note("waited 6 seconds for files");
            }
            if (waited > 16 && !asked)
            {
                asked = Question?.Invoke("filesLongTimeOffline", GoOnOffline) == true;
                if (asked)
                    Note("waited 14 seconds for files");
            }
            if (waited > patience)
            {
                Note("waited 40 more seconds for files, no files :(");
                offline = true;
                break;
            }
        }
        if (!offline)
        {
            yield return ChooseSave();
            HandleBackendDownloads();
        }
        HandleLoadedData();
        if (openOrders.Count > 0)
            yield return Purchase.FinishOpen();
        BuildStore.TellLoaded();
        RefreshMultipliers(true);
        PlayerData3.lastAliases ??= new string?[30];
    }

    /// <summary>Continues with the save on this machine, and ignores the account's copy.</summary>
    public void GoOnOffline() => breakout = offline = true;

    /// <summary>
    /// Replaces the player's main record and his garage by the copies from his account, each only if the copy isn't older
    /// than the data on this machine.
    /// </summary>
    public void HandleBackendDownloads()
    {
        Log.Info("Handling backend data");
        if (IsCopyOfSave())
        {
            Log.Info("The backend has the same save");
            return;
        }
        var main = Download<PlayerData3>("playerData3");
        noICloudData |= main == null;
        // If the account has no copy of the save, for example on a new server, this flag makes the game upload one as soon as
        // saving is allowed.
        postponed |= main == null && HasVehicles;
        if (main != null)
        {
            bool newer = main.Version >= PlayerData3.Version || skipLocalData;
            string versions =
                $"backend ver = {main.Version}, local ver = {PlayerData3.Version}, skipLocalData = {skipLocalData}";
            Note($"preferring {(newer ? "backend" : "local pd3")}, {versions}");
            // Saves written by older versions of the game contain no progress. If the newer save has none, the progress of
            // the other one is kept.
            PlayerProgress? progress = newer
                ? main.progress ?? PlayerData3.progress
                : PlayerData3.progress ?? main.progress;
            if (newer)
                TakeMain(main);
            PlayerData3.TakeProgress(progress);
            Preferences.SetInt(SharedVersionKey, main.Version);
            MergeGarage();
            // If the player has chosen the account's save, it is also written to this machine's save folder, as soon as
            // saving is allowed.
            postponed |= skipLocalData;
        }
        if (localDataCorrupted && garageData.ownedVehicles is not { Count: > 0 })
            TakeDailyBackup();
        skipLocalData = false;
    }

    /// <summary>Loads the daily backup, the last resort when the garage is lost everywhere else.</summary>
    void TakeDailyBackup()
    {
        PlayerGarageData? newest = AccountFiles
            .BackupNames.Select(Download<PlayerGarageData>)
            .OfType<PlayerGarageData>()
            .MaxBy(static garage => garage.Version);
        if (newest is null)
            return;
        Note("the garage comes from a daily backup");
        (garageData, isRescued, garageOrigin) = (newest, true, "daily backup");
    }

    /// <summary>
    /// Whether the account's copy is the same as the save that was just read, which is usual. Reading it again would only
    /// delay the start.
    /// </summary>
    bool IsCopyOfSave()
    {
        if (skipLocalData || !isOwnSave)
            return false;
        FileSet here = new(SaveFolder());
        return Same("playerData3", "playerInfo3.dat") && Same("garageData", "garageData.dat");

        bool Same(string name, string file)
        {
            try
            {
                return Unpack(name) is { } there
                    && here.Read(file, out bool whole) is { } bytes
                    && whole
                    && bytes.AsSpan().SequenceEqual(there);
            }
            catch (InvalidDataException)
            {
                return false;
            }
        }
    }

    void TakeMain(PlayerData3 main)
    {
        (PlayerData3, isRescued) = (main, true);
        PlayerData =
            (main.containsOldData ? main.data1 : Download<PlayerData>("playerData")) ?? PlayerData;
        PlayerData2 =
            (main.containsOldData ? main.data2 : Download<PlayerData2>("playerData2"))
            ?? PlayerData2;
        SetNewPlayerData();
    }

    void MergeGarage()
    {
        if (Download<PlayerGarageData>("garageData") is not { } garage)
            return;
        bool newer = garage.Version >= garageData.Version || skipLocalData;
        string versions =
            $"backend garage v{garage.Version}, local garage v{garageData.Version}, skipLocalData = {skipLocalData}";
        Note($"preferring {(newer ? "backend" : "local")} garage data, {versions}");
        if (newer)
            (garageData, garageOrigin) = (garage, "backend");
    }

    /// <summary>Reads a record from the account's files, compressed or not. Returns null if it is missing or unreadable.</summary>
    static T? Download<T>(string name)
        where T : class
    {
        try
        {
            if (Unpack(name) is not { } bytes)
                return null;
            T record = RecordReader.Read<T>(bytes);
            SaveReader.Check(record);
            return record;
        }
        catch (InvalidDataException e)
        {
            Log.Error($"The backend's {name} can't be read, the one here stays: {e.Message}");
            return null;
        }
    }

    /// <summary>Content of a downloaded file, decompressed if necessary; null if there is none.</summary>
    static byte[]? Unpack(string name)
    {
        string text = BackendLogin.Instance.AccountFiles.GetDownloadedFile(name);
        byte[] bytes = new byte[text.Length];
        if (!Convert.TryFromBase64String(text, bytes, out int length))
            throw new InvalidDataException("Its text is damaged.");
        if (length < 2)
            return null;
        bytes = bytes[..length];
        // Compressed saves begin with 0x78, the mark of a zlib stream; uncompressed ones begin with 0.
        return bytes[0] == 0x78 ? Zlib.Decompress(bytes) : bytes;
    }

    void HandleLoadedData()
    {
        Log.Info(
            $"handling loaded data, noLocalData is {noLocalData}, noICloudData = {noICloudData}"
        );
        if (localDataCorrupted)
            Tell(isRescued ? "localDataRestored" : "localDataCorrupted");
        WelcomePremiumPlayer();
        if (!isUnsaved && OldProgress.Exists)
        {
            OldProgress.AddTo(PlayerData3.Progress);
            hasOldProgress = postponed = true;
        }
        if (!isUnsaved && FirstVersions.Exist)
        {
            // Only a player without a save gets the points and vehicles that the game's first versions have stored.
            if (noLocalData && IsNewGarage)
            {
                FirstVersions.AddTo(PlayerData, garageData);
                postponed = true;
            }
            hasFirstVersions = true;
        }
        if (PlayerData.utcTimestamp != default)
            wasAway = DateTime.UtcNow - PlayerData.utcTimestamp > LongAbsence;
        dataLoaded = true;
        GarageManager garage = GarageManager.Instance;
        garage.Init();
        isFirstLaunch &= !HasVehicles;
        if (garageData.ownedVehicles is { Count: > 0 } owned)
            Note(
                $"Loaded {garageOrigin} garage, {owned.Count} vehicles, ver{garageData.Version}, worth {garage.CalculateGaragePointWorth()}"
            );
    }
}
