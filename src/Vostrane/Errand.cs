using System.Collections;
using Vostrane.Backend;

namespace Vostrane;

/// <summary>
/// Carries out command-line options while the game runs, such as loading a level, driving, and saving screenshots and
/// telemetry.
/// </summary>
public sealed class Errand(Options options)
{
    WrittenInput? drive;
    VirtualPad? pad;
    TelemetryWriter? telemetry;
    SoundRecorder? recorder;
    SheetMaker? sheet;
    int nextPicture;
    (string File, double At)[] pictures = [];

    /// <summary>Number of frames since the vehicle was ready to drive or the first menu was shown; -1 before that.</summary>
    int frames = -1;

    /// <summary>
    /// Seconds since the vehicle was ready to drive or the first menu was shown. The start options refer to this time.
    /// </summary>
    double Time { get; set; }

    /// <summary>
    /// Before a screenshot, frames are drawn for this many seconds, so that reflections and similar effects are up to date in
    /// it.
    /// </summary>
    const double Prelude = 0.5;

    /// <summary>Whether this frame must be drawn: without a display, only the frames around screenshots are.</summary>
    public bool IsLookedAt =>
        !(options.Offscreen && options.IsStepped)
        || sheet != null && sheet!.IsShooting
        || nextPicture < pictures.Length
            && frames >= 0
            && Time >= pictures[nextPicture].At - Prelude;

    public bool IsOver { get; private set; }

    /// <summary>Exit code of the program.</summary>
    public int Result { get; private set; }

    /// <summary>
    /// Index of the first scene to load: the level editor or the level that the start options name, otherwise the menu.
    /// </summary>
    int FirstScene =>
        options.Edit is not null ? LevelList.Editor
        : options.Level is { } level ? LevelList.BuildIndexOf(level)
        : LevelList.Menu;

    /// <summary>Starts to read the files of the first scene's level, which can begin before the window is open.</summary>
    public void ReadAhead()
    {
        if (options.Sheet is null && options.Screens is null)
            LevelList.ReadAhead(FirstScene);
    }

    public void Begin()
    {
        pictures = [.. options.Pictures.OrderBy(p => p.At)];
        Keys.Load();
        if (options.Drive is { } file)
            try
            {
                drive = WrittenInput.Read(file);
            }
            catch (Exception e) when (e is FormatException or IOException)
            {
                throw new OptionException($"The drive {file} can't be played: {e.Message}");
            }
        if (options.Pad is { } hands)
            pad = new VirtualPad(hands);
        if (options.Telemetry is { } path)
            telemetry = new TelemetryWriter(path);
        if (options.SoundFile is { } recording)
            recorder = new SoundRecorder(recording);
        NativeManager.isUnsaved = options.IsUnsaved;
        ServiceClock.ForcedDate = options.Date;
        BackendLogin.UsesServer = !options.IsUnsaved || options.Room is not null;
        Managers.Create();
        BackendClient account = BackendLogin.Instance.Client;
        account.Delay = options.Account == "slow" ? 2 : 0;
        account.IsReachable = options.Account != "off";
        account.RefusesCharges = options.Account == "refusing";
        if (options.Account == "lost")
            BackendLogin.Instance.StartRoutine(Lose(account));
        if (options.Store != "")
        {
            TestStore store = new GameObject("TestStore").Add<TestStore>();
            store.Object.SurviveSceneLoads();
            store.Manner = options.Store;
            StoreService.Begin(store);
        }
        if (options.Adverts)
        {
            TestAdverts adverts = new GameObject("TestAdverts").Add<TestAdverts>();
            adverts.Object.SurviveSceneLoads();
            Banner.Instance.Provider = adverts;
        }
        UIManager.isUnattended = options.IsStepped || options.IsUnsaved;
        LevelList.Register();
        if (options.Sheet is { } folder)
        {
            sheet = new GameObject("SheetMaker").Add<SheetMaker>();
            sheet.Folder = folder;
            sheet.Only = options.HasVehicle ? options.Vehicle : null;
            sheet.Begin();
            return;
        }
        if (!Scenes.Exists(FirstScene))
            throw new OptionException($"There is no level {options.Level}");
        if (options.Level is not null || options.Edit is not null)
            VehicleSpawner.presetForNextLevel = BuildToDrive();
        Session.Current.DriveBy(options.Night);
        Scenes.SceneLoaded += MoveStart;
        DevelopmentKeys.Allowed = Log.Details = options.Dev;
        Quality.askedQuality = options.Quality;
        if (options.Dev)
        {
            GameStateManager.Instance.Object.Add<KeyCodeFinder>();
            UIManager.Instance!.ShowFrameRate();
        }
        UIManager.ShowMenuS(UIManager.MenusEnum.LoadingPanel);
        UIManager.Instance!.ShowDestination(FirstScene);
        if (options.Edit is { } edited)
            OpenForEditing(edited);
        if (options.Room is { } room)
            Search.GoTo(room, options.Level!.Value);
        else
            Scenes.Load(FirstScene == LevelList.Menu ? LevelList.InstallCheck : FirstScene);
    }

    /// <summary>
    /// Imitates a lost connection to the player's account: a minute after the start, the account can't be reached any more.
    /// </summary>
    static IEnumerator Lose(BackendClient account)
    {
        yield return Wait.RealSeconds(60);
        account.IsReachable = false;
    }

    static void OpenForEditing(string name) =>
        LevelDraft.Open(
            LevelShelf.IsFree(name)
                ? new TerrainGenerator(new Landscape("Hills"), 1).Generate(name)
                : LevelShelf.Read(LevelShelf.PathOf(name))
        );

    /// <summary>
    /// Creates a stock build with the parts given on the command line; parts that can't be combined with these are removed.
    /// </summary>
    VehiclePreset BuildToDrive()
    {
        VehiclePreset build = new(options.Vehicle);
        build.Upgrade(3, options.Winch);
        if (AttachmentManager.FitTo(build, options.Parts) is { } problem)
            throw new OptionException(problem);
        return build;
    }

    /// <summary>
    /// Log message that the game can be played, because the player sees the first menu or the level that he asked for. It is
    /// only written if detailed logging is on.
    /// </summary>
    public const string Playable = "The game can be played";

    bool isPlayable;

    public void AfterPicture()
    {
        if (isPlayable || Renderer.SceneIsCovered)
            return;
        isPlayable = IsReady() || options.Level is not null && PlayerVehicle.IsReady;
        if (!isPlayable || !Log.Details)
            return;
        // Waits until the graphics card has finished drawing the frame, before the log says that the game is playable.
        Renderer.Wait();
        Log.Detail($"{Playable}");
    }

    /// <summary>
    /// Shortest and longest time in seconds that the vehicle gets to come to rest before the drive begins. On a steep slope
    /// it may never do so.
    /// </summary>
    const double ShortRest = 0.499;
    const double LongRest = 4.999;

    /// <summary>Real time in seconds at which the vehicle appeared in the level; -1 before that.</summary>
    double cameAt = -1;

    /// <summary>
    /// Whether the game is ready: the vehicle can be driven, or the menu is shown. The times in the start options count from
    /// this moment.
    /// </summary>
    bool IsReady()
    {
        if (options.Level is null)
            return UIManager.GetInstance() is { Opening.firstMenuShown: true };
        if (StartGame.Current == null || PlayerVehicle.Object == null)
            return false;
        // On the first visit to a level, the loading screen may stay until its shaders are compiled. Runs with fixed frame
        // times don't wait for that.
        if (!options.IsStepped && Renderer.SceneIsCovered)
            return false;
        if (cameAt < 0)
            cameAt = Clock.RealTime;
        double rest = Clock.RealTime - cameAt;
        bool stands = rest > LongRest || rest > ShortRest && PlayerVehicle.IsReady;
        return options.Mission is not { } asked ? stands : HasBegun || stands && Begin(asked);
    }

    /// <summary>The mission that the start options ask for, once it was started.</summary>
    Mission? mission;

    bool HasBegun => mission is { mobileCarController.waitToStart: false };

    /// <summary>
    /// Starts the mission with this name as soon as the level has set it up; called again until then. Always returns false:
    /// <see cref="HasBegun"/> tells, from the next frame on, whether the mission has begun.
    /// </summary>
    bool Begin(string name)
    {
        MissionController? missions = MissionController.Current;
        Mission asked =
            Array.Find(
                missions == null ? [] : missions!.missionslist,
                m => m.missionName.EndsWith("_" + name)
            ) ?? throw new OptionException($"The level has no mission {name}");
        // A story's mission waits for the driver to give gas.
        Keys.Throttle.Written = asked.AwaitsThrottle ? 1 : 0;
        if (!asked.started || mission != null)
            return false;
        // A story's mission is hidden until the story has come so far, and its vehicle comes only then.
        if (asked is SpecialMission { IsReady: false } story)
        {
            SpecialMissionManager.Reach(story.thisSpecialMissionTrack, story.thisSpecialMissionId);
            story.RefreshAvailability();
            if (BackendLogin.Instance.LoggedIn)
                return false;
        }
        mission = asked;
        asked.Object.Parent!.Active = asked.Object.Active = true;
        missions!.Choose(asked);
        missions.startActiveMission();
        return false;
    }

    /// <summary>Moves the level's start to the position from the start options, before the vehicle is created there.</summary>
    void MoveStart(Scene scene)
    {
        if (options.At is not { } at || StartGame.Current is not { } level)
            return;
        float height = LevelInfo.Current.Living()?.File.HeightAt(at.X, at.Z) ?? 0;
        // Searches for the ground from above, because bridges and ramps are ground too.
        Vector3 above = new(at.X, height + 30, at.Z);
        if (Physics.RayCast(above, -Vector3.UnitY, 40, GroundKinds.LayerMask, out Hit hit))
            height = hit.Point.Y;
        level.Object.SetPose(new Vector3(at.X, height, at.Z), Angles.ToRotation(0, at.Heading, 0));
    }

    public void BeforeFrame(float frame)
    {
        pad?.Step();
        if (frames < 0 && IsReady())
        {
            frames = 0;
            if (options.Dev && PlayerVehicle.Object is { } vehicle)
            {
                vehicle.GetOrAdd<CarDebug>();
                vehicle.GetOrAdd<SetupTuner>();
                GameObject tools = new("Tools");
                tools.Add<CameraFreeflight>();
                tools.Add<TerrainLoaderQuickControl>();
            }
        }
        if (frames < 0)
        {
            if (!wasTurnedAway && options.Room is not null && Search.wasRefused)
                TurnAway();
            // Waiting for a room has no time limit, because it depends on other players.
            if (options is { IsStepped: true, Sheet: null, Room: null } && ++waited > Patience)
                GiveUp();
            return;
        }
        drive?.Play(Time);
        frames++;
        Time += frame;
    }

    /// <summary>
    /// Number of frames that an automatic run waits for its start. If a file is missing, for example, nobody is there to
    /// close the error message.
    /// </summary>
    const int Patience = 3600;
    int waited;

    static RoomSearch Search => MultiplayerManager.instance.Search;

    /// <summary>True once the player was told that the room from the start options is full.</summary>
    bool wasTurnedAway;

    /// <summary>Tells the player that the room is full, and opens the menu instead.</summary>
    void TurnAway()
    {
        wasTurnedAway = true;
        UIManager.Instance!.ShowSmallInfoModal(
            TextManager.GetText("RoomIsFull"),
            static () => Scenes.Load(LevelList.InstallCheck)
        );
    }

    void GiveUp()
    {
        Console.Error.WriteLine("The game did not get as far as its first menu or drive.");
        (Result, IsOver) = (1, true);
    }

    void Review(string folder)
    {
        List<string> faults = ScreenReview.Run(folder);
        foreach (string fault in faults)
            Console.Error.WriteLine(fault);
        (Result, IsOver) = (faults.Count == 0 ? 0 : 1, true);
    }

    public void AfterFrame(float frame)
    {
        if (options.Sheet is not null)
        {
            IsOver = sheet == null || sheet!.IsDone;
            return;
        }
        if (frames < 0)
            return;
        if (options.Screens is { } screens)
        {
            // The review of all screens begins only after 1.5 seconds, when the menu has created the images of the player's
            // vehicles.
            if (Time >= 1.5f)
                Review(screens);
            return;
        }
        telemetry?.Write(Time);
        recorder?.Take(frame);
        while (nextPicture < pictures.Length && Time >= pictures[nextPicture].At - 1e-4)
            Renderer.SavePicture(pictures[nextPicture++].File);
        if (
            options.Seconds is { } seconds
                ? Time >= seconds - 1e-4
                : options.Pictures.Count > 0 && nextPicture == pictures.Length
        )
        {
            telemetry?.Dispose();
            pad?.Dispose();
            recorder?.Save();
            IsOver = true;
        }
    }
}
