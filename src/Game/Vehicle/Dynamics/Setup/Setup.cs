namespace Vostrane.Game;

/// <summary>Copies a vehicle's set-up text into its parts, and writes their values back into it.</summary>
[Order(-600)]
public partial class Setup : Component
{
    /// <summary>The whole text as it stands.</summary>
    string setupFileText = "";

    /// <summary>Others wait while this is true.</summary>
    public bool loadingSetup { get; private set; }
    bool savingSetup;

    /// <summary>Relative or absolute; without one nothing is loaded.</summary>
    public string filePath = "";

    /// <summary>The path begins in the player's data folder.</summary>
    public bool usePersistentDataPath;

    /// <summary>What went wrong in this load or save.</summary>
    string message = "";

    /// <summary>The text that came with the model; it is taken in place of the file.</summary>
    public TextAsset? setupTextAsset;
    bool loadedFromAsset;

    /// <summary>Load by itself when switched on.</summary>
    public bool needToLoad;

    Drivetrain drivetrain = null!;
    CarDynamics cardynamics = null!;
    Axles axles = null!;
    VehicleInfo? vehicleInfo;
    AerodynamicResistance? aerodynamicResistance;

    protected override void OnCreated()
    {
        loadingSetup = true;
        SetComponent();
    }

    protected override void OnEnabled()
    {
        loadingSetup = true;
        SetComponent();
        LoadIfNeeded();
    }

    protected override void OnFirstFrame() => LoadIfNeeded();

    void LoadIfNeeded()
    {
        if (needToLoad || Membership.InRoom && vehicleInfo is { otherPlayersCar: true })
            LoadSetup(false);
        if (filePath.Length == 0)
            loadingSetup = false;
    }

    void SetComponent()
    {
        drivetrain = Get<Drivetrain>()!;
        cardynamics = Get<CarDynamics>()!;
        axles = Get<Axles>()!;
        vehicleInfo = Get<VehicleInfo>();
        aerodynamicResistance = Get<AerodynamicResistance>();
    }

    string SetupPath
    {
        get
        {
            string path = filePath
                .Replace('/', Path.DirectorySeparatorChar)
                .Replace('\\', Path.DirectorySeparatorChar);
            return usePersistentDataPath ? Path.Combine(DataFolder.Path, path) : path;
        }
    }

    /// <summary>Brings the text's values into the vehicle.</summary>
    public void LoadSetup(bool writeContainer = false)
    {
        loadingSetup = true;
        message = "";
        SetComponent();
        string path = SetupPath;
        if (filePath.Length == 0)
            message = "(file path empty)";
        else if (LoadFromFile(path, true))
        {
            ExchangeAll();
            Log.Info(
                loadedFromAsset
                    ? $"Trundlex: setup loaded succesfully from ASSET {setupTextAsset!.Name}"
                    : $"Trundlex: setup loaded succesfully from the file '{path}'"
            );
        }
        if (message.Length > 0)
            Log.Error($"Trundlex: error during setup loading {message}");
        loadingSetup = false;
    }

    /// <summary>Writes the vehicle's values into the text, leaving all else in it as it is, and that to its file.</summary>
    public bool SaveSetup()
    {
        message = "";
        SetComponent();
        string path = SetupPath;
        bool saved = false;
        if (filePath.Length == 0)
            message = "(file path empty)";
        else if (LoadFromFile(path, false))
        {
            savingSetup = true;
            ExchangeAll();
            savingSetup = false;
            saved = SaveToFile(path);
            if (saved)
                Log.Info($"Trundlex: setup saved succesfully in the file '{path}'");
        }
        if (message.Length > 0)
            Log.Error($"Trundlex: error during setup saving {message}");
        return saved;
    }
}
