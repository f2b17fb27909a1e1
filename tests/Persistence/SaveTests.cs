/*
 * Runs the save system inside a simulated game and checks what reaches the disk, the backups and
 * the account, and what comes back from them. Start builds the managers and lets them load, and
 * Stop ends the game and removes them, so Stop followed by Start is a restart: only files,
 * Preferences and statics outlive it. Run moves the game's time on, while FinishSaves completes
 * writing that is under way. Most scenarios add a vehicle first, because nothing is saved before
 * there is one. Versions counted inside the records show how many saves were made and which copy
 * is newer.
 */
namespace Vostrane.Tests;

public sealed class SaveTests : EngineTest
{
    static string Folder => DataFolder.Path;
    /// <summary>
    /// Texts of the notices shown, in order. It isn't emptied by a restart, so a count of 0 covers
    /// all starts of the test.
    /// </summary>
    readonly List<string> told = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so each one begins with a game that has just
    /// started.
    /// </summary>
    public SaveTests() => Start();

    public override void Dispose()
    {
        // Ending the game still runs frames and may save, so it comes before the base class clears
        // up.
        Stop();
        base.Dispose();
    }

    /// <summary>
    /// Looked up at each use, because every Start creates another manager.
    /// </summary>
    NativeManager Saves => NativeManager.Instance;

    /// <param name="delay">Seconds that the account takes for each answer.</param>
    void Start(float delay = 0)
    {
        // These are static and would outlive the old managers; without the reset the new game
        // would seem to be loaded already.
        NativeManager.dataLoaded = NativeManager.loadedAllLocalData = false;
        NativeManager.garageData = new();
        // Set before the managers exist, so that notices raised while loading are caught.
        NativeManager.Notice = text =>
        {
            told.Add(text);
            return true;
        };
        new GameObject("Rooms").Add<MultiplayerManager>();
        new GameObject("Garage").Add<GarageManager>();
        new GameObject("Saves").Add<NativeManager>();
        new GameObject("Prices").Add<VehiclePriceSerializer>();
        // The delay is in place before the first frame runs, so it holds for the first request
        // too.
        new GameObject("Account").Add<BackendLogin>().Client.Delay = delay;
        // 90 frames are enough for loading when the account answers at once. With a longer delay
        // Start returns while loading still waits.
        Run(1.5f);
    }

    void Stop()
    {
        // The end of the loop comes while the managers still exist, since they write their last
        // save then.
        Loop.End();
        NativeManager.Notice = null;
        GameObject.Destroy(Saves.Object);
        GameObject.Destroy(BackendLogin.Instance.Object);
        GameObject.Destroy(VehiclePriceSerializer.Instance.Object);
        GameObject.Destroy(MultiplayerManager.instance.Object);
        GameObject.Destroy(GarageManager.Instance.Object);
        Run(0.1f);
    }

    /// <summary>
    /// Counts 60 frames to the second and cuts off fractions: 0.2 gives 12 frames, and less than a
    /// sixtieth gives none.
    /// </summary>
    static void Run(float seconds) => Frames((int)(seconds * 60));

    /// <summary>
    /// Reads the player record as it is on the disk, after finishing pending writes, so it needs a
    /// living manager. The folder is relative to Folder; Path.Combine lets an absolute path take
    /// its place.
    /// </summary>
    PlayerData3 OnDisk(string from = "beta")
    {
        Saves.FinishSaves();
        return RecordReader.Read<PlayerData3>(
            File.ReadAllBytes(Path.Combine(Folder, from, "playerInfo3.dat"))
        );
    }

    /// <summary>
    /// The save counter travels inside the record itself, so memory, disk, backups and account can
    /// be compared by it. The garage has its own in garageAuxValues[10].
    /// </summary>
    static int Version(PlayerData3 data) => data.auxData[29, 9];

    [Fact]
    public void EachChangeOfTheWalletGoesToTheDiskByItself()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        MoneyManager wallet = new GameObject("Wallet").Add<MoneyManager>();
        int before = Version(Saves.PlayerData3);
        // Both in one moment, as when a purchase follows a reward: a crash must not lose the second.
        wallet.SubtractMoney(-100);
        wallet.SubtractMoney(30);
        // Two changes must give two versions, not one save for both. Subtracting -100 adds 100,
        // and minus 30 that leaves 70.
        Assert.Equal(2, Version(Saves.PlayerData3) - before);
        Assert.Equal(70, OnDisk().data1!.score);
    }

    /// <summary>
    /// The points come before there is a vehicle and so before anything is saved; the save that the
    /// first vehicle brings must carry them.
    /// </summary>
    [Fact]
    public void WhatANewcomerEarnsIsSavedWithHisFirstVehicle()
    {
        new GameObject("Wallet").Add<MoneyManager>().SubtractMoney(-100);
        Run(0.2f);
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        Assert.Equal(100, OnDisk().data1!.score);
    }

    [Fact]
    public void ProgressIsThereAfterARestart()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        build.mainColor = new(0.1f, 0.2f, 0.3f, 0.4f);
        build.auxValues[AuxIndex.RearSpring] = 7;
        build.AddRimOwnership(true, 20, 0, false);
        NativeManager.playerData.score = 1234;
        // Too soon after the last save, and the game ends at once: it is made up for.
        NativeManager.SaveData(false, false);
        // Taken before the restart, to be compared at the end with the same object.
        byte[] whole = RecordWriter.Write(build);
        Stop();
        Start();
        Assert.Equal(
            (1234, 1, 0),
            (
                NativeManager.playerData.score,
                GarageManager.Instance.garageData.ownedVehicles!.Count,
                told.Count
            )
        );
        VehiclePreset loaded = GarageManager.Instance.GetActiveVehiclePreset();
        Assert.Equal(
            (0.3f, 7, true),
            (
                loaded.mainColor.b,
                loaded.auxValues[AuxIndex.RearSpring],
                loaded.OwnsRimVariant(true, 20, 0, false)
            )
        );
        // The object of the first session must come out of ending and loading unchanged, as the
        // equal bytes show for its stored members.
        Assert.Equal(7, build.auxValues[AuxIndex.RearSpring]);
        Assert.Equal(RecordWriter.Write(build), whole);
    }

    [Fact]
    public void LeavingTheGameKeepsWhatNeverAsksForASave()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        NativeManager.playerData2.has50x = true;
        // Kilometrage and dirt are set after these frames and without a call to SaveData, so it
        // falls to the ending in Stop to write them.
        Run(0.2f);
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        (build.kilometrage, build.dirtiness) = (12.5f, 0.3f);
        Stop();
        // Created before the manager loads, so the wallet must take up has50x when the save
        // arrives, not just when it is created.
        MoneyManager wallet = new GameObject("Wallet").Add<MoneyManager>();
        Start();
        build = GarageManager.Instance.GetActiveVehiclePreset();
        Assert.Equal((12.5f, 0.3f), (build.kilometrage, build.dirtiness));
        // The wallet was there before the save.
        Assert.Equal(1.5f, wallet.mult);
    }

    /// <summary>
    /// In the first case the account's current records are gone but its daily backup is left; in
    /// the second the account has nothing at all.
    /// </summary>
    [Theory]
    [InlineData(false, "localDataRestored")]
    [InlineData(true, "localDataCorrupted")]
    public void WhenEveryCopyIsDamagedTheAccountHelpsAndNothingIsOverwritten(
        bool withoutAccount,
        string notice
    )
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        // Three saves, far enough apart not to be put off, fill the main folder and both backups,
        // so that there are three copies to damage.
        for (int i = 0; i < 3; i++)
        {
            Run(1.1f);
            SaveWithCopy();
        }
        Run(20);
        Stop();
        byte[] wreck = [1, 2, 3];
        foreach (string folder in (string[])["beta", "backup1/beta", "backup2/beta"])
        foreach (string file in Directory.GetFiles(Path.Combine(Folder, folder), "*.dat*"))
            File.WriteAllBytes(file, wreck);
        string account = Path.Combine(Folder, "backend");
        // EndsWith spares garage files with a longer name, such as the daily backup that the log
        // must mention below.
        foreach (string file in Directory.GetFiles(account, "*", SearchOption.AllDirectories))
            if (withoutAccount || file.Contains("playerData3") || file.EndsWith("garageData"))
                File.Delete(file);
        told.Clear();
        // The logger has to exist before the start, as the lines looked for are written during
        // loading.
        new GameObject("Diary").Add<GameEventLogger>();
        Start();
        GameObject.Destroy(GameEventLogger.Instance!.Object);
        Assert.Equal([notice], told);
        string diary = File.ReadAllText(Path.Combine(Folder, "eventLog.log"));
        Assert.Contains("API: Local archived data deemed corrupted", diary);
        Assert.Equal(!withoutAccount, diary.Contains("Data: Loaded daily backup garage, 1"));
        Assert.Equal(
            withoutAccount ? 0 : 1,
            GarageManager.Instance.garageData.ownedVehicles!.Count(static v => v.modelId == 9)
        );
        // The unreadable files are set aside instead of being lost, in exactly one folder that
        // keeps the source folders apart; Single fails on a second one.
        string kept = Directory.GetDirectories(Path.Combine(Folder, "damaged")).Single();
        Assert.Equal(wreck, File.ReadAllBytes(Path.Combine(kept, "backup1", "garageData.dat")));
        IgnoreErrors("failed to load");
        ExpectError("Local data corrupted");
    }

    [Fact]
    public void SavesOfTheFirstVersionsAreRead()
    {
        // The running game ends first, since its last save could otherwise replace the old files
        // laid down here.
        Stop();
        Directory.CreateDirectory(Path.Combine(Folder, "beta"));
        PlayerGarageData garage = new()
        {
            ownedVehicles = [Builds.FromOldFile(5), Builds.FromOldFile(400), Builds.FromOldFile(9)],
        };
        // The points and has50x lie only in their own files, and playerInfo3 has neither data1 nor
        // data2, so loading must bring the three together.
        Write("playerInfo.dat", new PlayerData { score = 77 });
        Write("playerInfo2.dat", new PlayerData2 { has50x = true });
        Write("playerInfo3.dat", new PlayerData3());
        Write("garageData.dat", garage);
        Start();
        Assert.Equal(
            (77, true, 0),
            (NativeManager.playerData.score, NativeManager.playerData2.has50x, told.Count)
        );
        // A vehicle that this game does not know stays in the garage, untouched, and does not stop the others.
        Assert.Equal(
            [5, 400, 9],
            GarageManager.Instance.garageData.ownedVehicles!.Select(build => build.modelId)
        );
        // The second restart reads what this game has written itself, which shows that the unknown
        // vehicle also survives a save.
        NativeManager.SaveData(false, true);
        Stop();
        Start();
        List<VehiclePreset> vehicles = GarageManager.Instance.garageData.ownedVehicles!;
        Assert.Equal([5, 400, 9], vehicles.Select(build => build.modelId));
        Assert.Equal(
            ("OLD", 25),
            (vehicles[1].vehicleName, vehicles[2].ownedFrontSuspensions.Length)
        );
        // The unknown vehicle was met by two starts, and each of them reports it.
        for (int start = 0; start < 2; start++)
            ExpectError("of a model that this game does not know");

        void Write(string name, object record) =>
            File.WriteAllBytes(Path.Combine(Folder, "beta", name), RecordWriter.Write(record));
    }

    /// <summary>Saves are written while the game goes on: what it may change meanwhile has to be a copy.</summary>
    [Fact]
    public void BuildsCanChangeWhileTheyAreWritten()
    {
        var build = GarageManager.Instance.CreateStockVehicle(9, 0);
        // Walk passes over empty collections, so each list gets an element to make its copying
        // count.
        build.wrapLayers!.Add(new() { text = "7" });
        build.savedHits.Add(new() { cos = 1 });
        var garage = new PlayerGarageData
        {
            ownedVehicles = [build],
            garageAuxValues = new int[40],
            selectedVehicle = null,
        };
        // Compares by identity: an equal copy is right, and only the very same object is a
        // failure.
        HashSet<object> live = new(ReferenceEqualityComparer.Instance);
        Walk(garage, value => live.Add(value));
        Walk(garage.ForFile(), value => Assert.DoesNotContain(value, live));

        // Visits the objects reachable through elements and public instance fields. It doesn't
        // remember where it has been, so the data must hold no cycles.
        static void Walk(object? value, Action<object> visit)
        {
            // Strings and types can't change, so the copy may share them, and empty collections
            // are left out too.
            if (
                value is null or string or Type
                || value.GetType().IsPrimitive
                || value is System.Collections.ICollection { Count: 0 }
            )
                return;
            // A boxed struct is itself no shared object, but its fields may refer to some, so the
            // walk still goes into it.
            if (!value.GetType().IsValueType)
                visit(value);
            if (value is System.Collections.IEnumerable items)
                foreach (object? item in items)
                    Walk(item, visit);
            else
                foreach (var field in value.GetType().GetFields())
                    if (!field.IsStatic && !field.FieldType.IsEnum)
                        Walk(field.GetValue(value), visit);
        }
    }

    [Fact]
    public void SavesThatComeTooSoonFollowLater()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        int first = Version(OnDisk());
        NativeManager.playerData.score = 5;
        NativeManager.SaveData(false, false);
        // Too soon after the last save, so the request is only noted and the version stays.
        Assert.Equal(first, Version(NativeManager.playerData3));
        // The second argument makes the save happen at once, however recent the last one is.
        NativeManager.SaveData(false, true);
        Assert.Equal(first + 1, Version(NativeManager.playerData3));
        NativeManager.SaveData(false, false);
        Run(0.2f);
        // The request put off last is made up for within 12 frames. The result is first + 2, not +
        // 3, so the earlier one was settled by the forced save.
        Assert.Equal((first + 2, 5), (Version(OnDisk()), OnDisk().data1!.score));
    }

    [Fact]
    public void ASaveOutlivesItsManager()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        int first = Version(OnDisk());
        NativeManager.SaveData(false, true);
        GameObject.Destroy(Saves.Object);
        Run(0.1f);
        // The manager is gone, so OnDisk and its FinishSaves can't be used; the write must end
        // without them.
        byte[] file = File.ReadAllBytes(Path.Combine(Folder, "beta", "playerInfo3.dat"));
        Assert.Equal(first + 1, Version(RecordReader.Read<PlayerData3>(file)));
    }

    [Fact]
    public void CopiesTakeTurns()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        for (int i = 0; i < 3; i++)
        {
            Run(1.1f);
            NativeManager.SaveData(false, false);
            Saves.FinishSaves();
        }
        // With the last save at version 10, the main folder has 10, backup1 has 8 and backup2 has
        // 9: each save leaves its predecessor in the backup whose turn it is.
        int now = Version(OnDisk());
        Assert.Equal(
            (now - 2, now - 1),
            (Version(OnDisk("backup1/beta")), Version(OnDisk("backup2/beta")))
        );
        NativeManager.DebugDeleteAllData();
        Assert.DoesNotContain(
            Directory.GetFiles(Folder, "*", SearchOption.AllDirectories),
            file => file.Contains(".dat")
        );
    }

    /// <summary>
    /// The local versions are 5 for both records. Player and garage are judged separately, and at
    /// equal versions the account's copy is taken.
    /// </summary>
    [Theory]
    [InlineData(5, 5, "backend", "backend")]
    [InlineData(4, 6, "local", "backend")]
    [InlineData(6, 4, "backend", "local")]
    public void NewerCopyOfEachRecordWins(
        int playerVersion,
        int garageVersion,
        string player,
        string garage
    )
    {
        // lastId and projectFinalizerIds serve as labels that tell which side a record came from.
        PlayerData3 main = new()
        {
            lastId = "backend",
            containsOldData = true,
            data1 = new(),
            data2 = new(),
        };
        main.auxData[29, 9] = playerVersion;
        PlayerGarageData vehicles = new() { projectFinalizerIds = ["backend"] };
        vehicles.garageAuxValues[10] = garageVersion;
        Saves.PlayerData3.lastId = "local";
        Saves.PlayerData3.auxData[29, 9] = 5;
        NativeManager.garageData = new() { projectFinalizerIds = ["local"] };
        NativeManager.garageData.garageAuxValues[10] = 5;
        var files = BackendLogin.Instance.AccountFiles._entityFileJson;
        files["playerData3"] = Convert.ToBase64String(RecordWriter.Write(main));
        // The garage goes to the account compressed, the player record as it is; both are then
        // Base64 text.
        files["garageData"] = Convert.ToBase64String(Zlib.Compress(RecordWriter.Write(vehicles)));
        Saves.HandleBackendDownloads();
        Assert.Equal(
            (player, garage),
            (Saves.PlayerData3.lastId, NativeManager.garageData.projectFinalizerIds![0])
        );

        // What can't be read changes nothing.
        files["playerData3"] = files["garageData"] = "eJyrVspILEpVslJQKkotzgQAMoMFuA==";
        Saves.HandleBackendDownloads();
        Assert.Equal(
            (player, garage),
            (Saves.PlayerData3.lastId, NativeManager.garageData.projectFinalizerIds![0])
        );
        ExpectError("The backend's playerData3 can't be read");
        files.Clear();
    }

    /// <summary>
    /// Fails unless there is exactly one goal, so it also shows that a takeover doesn't double it.
    /// </summary>
    static GameGoal Goal => Assert.Single(NativeManager.playerData3.Progress.goals!.goals);

    /// <summary>What older versions of the game left beside the save: records in the preferences, a goal in a file.</summary>
    static void LeaveOldProgress(bool damagedGoals = false)
    {
        // One mission has a time of 0 and a place, the other a time of 37 and the completed mark.
        // CheckOldProgress expects both as done, the 37 as timeLeft and the mark as isSpent.
        Preferences.SetInt("Forest_Dash_highscore", 0);
        Preferences.SetInt("Forest_Dash_topPlace", 2);
        Preferences.SetInt("Forest_Once_highscore", 37);
        Preferences.SetInt("Forest_Once_completed", 1);
        Preferences.SetInt("missionscompleted", 4);
        SavedGoals goals = new()
        {
            goals = [new() { completed = true, reward = 500 }],
            goalsExpiryTime = DateTime.Today,
        };
        File.WriteAllBytes(
            Path.Combine(Folder, "goals.dat"),
            damagedGoals ? [0, 1, 2, 3] : RecordWriter.Write(goals)
        );
    }

    static void CheckOldProgress()
    {
        PlayerProgress progress = NativeManager.playerData3.Progress;
        Assert.Equal(new() { isDone = true, topPlace = 2 }, progress.Of("Forest_Dash"));
        Assert.Equal(
            new()
            {
                isDone = true,
                timeLeft = 37,
                isSpent = true,
            },
            progress.Of("Forest_Once")
        );
        // The old counter of 4 is taken over as it stands, not worked out from the 2 missions.
        Assert.Equal((2, 4), (progress.missions.Count, progress.missionsCompleted));
    }

    [Fact]
    public void OldRecordsAndGoalsMoveIntoTheSaveOnce()
    {
        LeaveOldProgress();
        Stop();
        Start();
        CheckOldProgress();
        // Nothing is saved before the first vehicle, and until then the old places keep it.
        Assert.True(Preferences.Has("Forest_Dash_highscore"));
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        // The old places are cleared only after the save is on the disk, so the write is finished
        // first and then the game gets a few frames to react.
        Saves.FinishSaves();
        Run(0.1f);
        Assert.DoesNotContain(Preferences.Keys, static key => key.StartsWith("Forest_"));
        Assert.False(File.Exists(Path.Combine(Folder, "goals.dat")));
        new GameObject("Wallet").Add<MoneyManager>();
        DailyGoals.Current.RefreshGoals();
        Assert.True(Goal.collected);
        Stop();

        // The game was killed after that save, but before the old places were cleared.
        LeaveOldProgress();
        Start();
        CheckOldProgress();
        // The save wins over the old file: the goal stays collected and its 500 points aren't paid
        // again, which would make 1000.
        Assert.Equal((true, 500), (Goal.collected, NativeManager.playerData.score));
    }

    [Fact]
    public void PointsAndVehiclesOfTheFirstVersionsAreTakenOverOnce()
    {
        Preferences.SetInt("score", 1500);
        Preferences.SetInt("adsd", 1);
        Preferences.SetInt("OWN_CAR3", 1);
        Preferences.SetInt("CAR3Eng_Lvl", 2);
        Stop();
        // The game was killed before its first save: they are still there.
        Start();
        Stop();
        Start();
        Check();
        NativeManager.SaveData(false, true);
        Saves.FinishSaves();
        Run(0.1f);
        // This mark makes later starts ignore the old values, so the 9000 set next must not
        // replace the 1500.
        Assert.True(Preferences.GetBool("OldSaveDataHandled"));
        Preferences.SetInt("score", 9000);
        Stop();
        Start();
        Check();

        static void Check()
        {
            Assert.Equal(
                (1500, 1),
                (NativeManager.playerData.score, NativeManager.playerData.adsd)
            );
            VehiclePreset build = Assert.Single(GarageManager.Instance.garageData.ownedVehicles!);
            Assert.Equal((3, 2), (build.modelId, build.engineUpgradeLevel));
        }
    }

    /// <summary>
    /// Unreadable goals are dropped, leaving null, while the mission records beside them are still
    /// taken over.
    /// </summary>
    [Fact]
    public void DamagedOldGoalsDoNotKeepRecordsBack()
    {
        LeaveOldProgress(damagedGoals: true);
        Stop();
        Start();
        CheckOldProgress();
        Assert.Null(NativeManager.playerData3.Progress.goals);
    }

    /// <summary>Whenever the game is killed, the disk has both the reward and the mark that it was paid, or neither.</summary>
    [Fact]
    public void AGoalsRewardAndItsMarkAreOneSave()
    {
        new GameObject("Wallet").Add<MoneyManager>();
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        NativeManager.playerData3.Progress.goals = new()
        {
            goals = [new() { completed = true, reward = 500 }],
            goalsExpiryTime = DateTime.Today,
        };
        NativeManager.SaveData(false, true);
        // Lets the time for a postponed save pass, so the version read next is that of the unpaid
        // goal.
        Run(1.1f);
        int version = Version(OnDisk());
        DailyGoals.Current.RefreshGoals();
        // GetDirectories returns paths that already contain Folder, so OnDisk gets whole paths for
        // the backups.
        PlayerData3[] saves =
        [
            OnDisk(),
            .. Directory.GetDirectories(Folder, "backup*").Select(copy => OnDisk($"{copy}/beta")),
        ];
        Assert.Equal(version + 1, Version(saves[0]));
        // One copy must still hold the state before the reward, so that the check below sees both
        // sides.
        Assert.Contains(saves, save => Version(save) == version);
        // A newer version must have the mark and 500 points, an older one neither. Copies from
        // before the goal was set are left out.
        Assert.All(
            saves.Where(static save => save.progress?.goals != null),
            save =>
                Assert.Equal(
                    (Version(save) > version, Version(save) > version ? 500 : 0),
                    (save.progress!.goals!.goals[0].collected, save.data1!.score)
                )
        );
    }

    [Theory]
    [InlineData(6, true, "there")]
    [InlineData(4, true, "here")]
    // An older version of the game wrote the account's copy, and knows nothing of records.
    [InlineData(6, false, "here")]
    public void RecordsComeWithTheNewerCopy(int version, bool knowsRecords, string expected)
    {
        PlayerData3 copy = new()
        {
            containsOldData = true,
            data1 = new(),
            data2 = new(),
        };
        copy.auxData[29, 9] = version;
        // Without this the copy has no progress of its own, and even the higher version 6 must not
        // wipe the local records.
        if (knowsRecords)
            copy.Progress.KeepTime("there", 1);
        Saves.PlayerData3.auxData[29, 9] = 5;
        Saves.PlayerData3.Progress.KeepTime("here", 1);
        var files = BackendLogin.Instance.AccountFiles._entityFileJson;
        files["playerData3"] = Convert.ToBase64String(RecordWriter.Write(copy));
        Saves.HandleBackendDownloads();
        Assert.Equal([expected], Saves.PlayerData3.Progress.missions.Keys);
        files.Clear();
    }

    /// <summary>
    /// New names go to the front. After "0" to "30" the newest is at index 0, "1" is at 29 and "0"
    /// has dropped out.
    /// </summary>
    [Fact]
    public void TheLastThirtyNamesAreKept()
    {
        for (int name = 0; name < 31; name++)
            Saves.AddAlias($"{name}");
        Assert.Equal(
            ("30", "1"),
            (NativeManager.playerData3.lastAliases[0], NativeManager.playerData3.lastAliases[29])
        );
    }

    /// <summary>Saves, and gives the copy time to get to the account.</summary>
    void SaveWithCopy()
    {
        NativeManager.SaveData(false, true);
        Saves.FinishSaves();
        Run(0.5f);
    }

    /// <summary>
    /// Removes the save and both backups but leaves the account's files and the preferences. The
    /// check is needed because deleting a folder that doesn't exist throws.
    /// </summary>
    static void Lose()
    {
        foreach (string folder in (string[])["beta", "backup1", "backup2"])
            if (Directory.Exists(Path.Combine(Folder, folder)))
                Directory.Delete(Path.Combine(Folder, folder), true);
    }

    [Fact]
    public void WhoeverLosesHisSaveGetsItBackFromHisAccount()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        NativeManager.playerData.score = 1234;
        SaveWithCopy();
        Stop();
        Lose();
        Start();
        Assert.Equal(1234, NativeManager.playerData.score);
        Assert.Equal(9, GarageManager.Instance.garageData.ownedVehicles![0].modelId);
    }

    /// <summary>
    /// The danger is that the new, nearly empty game replaces the older copy in the account once
    /// the line is back; the 1234 points must survive that.
    /// </summary>
    [Fact]
    public void WhoeverGoesOnWithoutHisCopyDoesNotLoseIt()
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        Saves.IncrementVersionBy100k();
        NativeManager.playerData.score = 1234;
        SaveWithCopy();
        Stop();
        Lose();
        // The line is dead at the start, and comes back later.
        Start(100);
        Saves.GoOnOffline();
        Run(0.1f);
        GarageManager.Instance.AddStockVehicleToGarage(0, 0);
        BackendLogin.Instance.Client.Delay = 0;
        // Seven minutes without a restart, in which the game must fetch the account's files by
        // itself.
        Run(420);
        Assert.True(BackendLogin.Instance.AccountFiles.downloadedFiles);
        SaveWithCopy();
        Stop();
        Start();
        Assert.Equal(1234, NativeManager.playerData.score);
    }

    [Fact]
    public void ACopyThatDidNotArriveGoesWithTheNextSave()
    {
        var line = BackendLogin.Instance.Client;
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        SaveWithCopy();
        Run(20);
        line.IsReachable = false;
        NativeManager.playerData.score = 1234;
        SaveWithCopy();
        line.IsReachable = true;
        // The points haven't changed since the failed attempt, so this copy must go although there
        // is nothing new to save.
        SaveWithCopy();
        Stop();
        Lose();
        Start();
        Assert.Equal(1234, NativeManager.playerData.score);
    }

    [Theory]
    [InlineData(true, 100)]
    [InlineData(false, 500)]
    public void WhenTwoMachinesHaveGoneOnThePlayerChooses(bool staysHere, int score)
    {
        string here = Path.Combine(Folder, "beta");
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        NativeManager.playerData.score = 100;
        SaveWithCopy();
        Saves.FinishSaves();
        // Keeps the files at 100 points in memory; the account moves on to 500 before they are put
        // back.
        Dictionary<string, byte[]> save = Directory
            .GetFiles(here)
            .ToDictionary(static file => file, File.ReadAllBytes);
        Run(20);
        NativeManager.playerData.score = 500;
        SaveWithCopy();
        Stop();
        // The account has the later state; this machine went on from an earlier one than both.
        foreach (var (file, bytes) in save)
            File.WriteAllBytes(file, bytes);
        // With the shared version set back to 1, both sides appear to have moved on since they
        // last agreed, which is what calls for a choice.
        foreach (
            string key in Preferences.Keys.Where(static key => key.StartsWith("sharedVersion"))
        )
            Preferences.SetInt(key, 1);
        string? asked = null;
        // Yes keeps the save of this machine, no takes the account's. It must be set before Start,
        // because the question comes while loading.
        NativeManager.Choice = (text, yes, no) =>
        {
            asked = text;
            (staysHere ? yes : no)();
            return true;
        };
        Start();
        NativeManager.Choice = null;
        Assert.NotNull(asked);
        Assert.Equal(score, NativeManager.playerData.score);
        // Only when the account's state is taken is the local save set aside.
        Assert.Equal(!staysHere, NativeManager.HasSavesAside);
    }

    /// <summary>
    /// Without an answer the game goes on by itself after about 40 seconds; a no cuts that to about
    /// 16.
    /// </summary>
    [Theory]
    [InlineData(false, 40)]
    [InlineData(true, 16)]
    public void APlayerNeedNotWaitForTheBackend(bool saysNo, double seconds)
    {
        GarageManager.Instance.AddStockVehicleToGarage(9, 0);
        Stop();
        string? asked = null;
        NativeManager.Question = (text, no) =>
        {
            asked = text;
            if (saysNo)
                no();
            return true;
        };
        double start = Clock.RealTime;
        Start(100);
        // The limit of 60 seconds keeps a game that never loads from hanging the test; the range
        // check then fails.
        while (!NativeManager.dataLoaded && Clock.RealTime - start < 60)
            Frames(1);
        Assert.InRange(Clock.RealTime - start, seconds, seconds + 2);
        Assert.Equal(("filesLongTimeOffline", true), (asked, Saves.offline));
        Assert.Equal("filesLongTime", told[^1]);
        Assert.Single(GarageManager.Instance.garageData.ownedVehicles!);
        NativeManager.Question = null;
    }
}
