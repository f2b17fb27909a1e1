using System.Globalization;

namespace Vostrane.Game;

/// <summary>Set-up text of a vehicle, copied into its parts.</summary>
[Order(-600)]
public partial class Setup : Component
{
    /// <summary>The text being loaded.</summary>
    SetupText text = new("", "");

    /// <summary>A set-up is being loaded, for which others wait.</summary>
    public bool loadingSetup { get; private set; }

    /// <summary>Path of the set-up text, relative or absolute; without one nothing is loaded.</summary>
    public string filePath = "";

    /// <summary>The path begins in the player's data folder.</summary>
    public bool usePersistentDataPath;

    /// <summary>Error message of this load.</summary>
    string message = "";

    /// <summary>The text that came with the model; it is taken in place of the file.</summary>
    public TextAsset? setupTextAsset;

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
        else if (Read(path) is { } read)
        {
            text = read;
            TakeAll();
            Log.Info(
                setupTextAsset is null
                    ? $"Trundlex: setup loaded succesfully from the file '{path}'"
                    : $"Trundlex: setup loaded succesfully from ASSET {setupTextAsset.Name}"
            );
        }
        if (message.Length > 0)
            Log.Error($"Trundlex: error during setup loading {message}");
        loadingSetup = false;
    }

    /// <summary>All numbers of the set-up, by section and key.</summary>
    public IEnumerable<(string Section, string Key, float Value)> Numbers => text.Numbers();

    /// <summary>Changes a number of the text, and brings it into the vehicle.</summary>
    public void Change(string section, string key, float value)
    {
        text = text.With(section, key, value.ToString("G7", CultureInfo.InvariantCulture));
        TakeAll();
    }

    /// <summary>Writes the text with its changes into its file; false if that fails.</summary>
    public bool SaveSetup()
    {
        string path = SetupPath;
        message = filePath.Length == 0 ? "(file path empty)" : "";
        if (message.Length == 0)
            try
            {
                if (!File.Exists(path))
                    Log.Info($"Trundlex: file '{path}' not found, creating it");
                File.WriteAllText(path, text.Content);
                Log.Info($"Trundlex: setup saved succesfully in the file '{path}'");
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                message = $"({e.Message})";
            }
        Log.Error($"Trundlex: error during setup saving {message}");
        return false;
    }

    /// <summary>Reads the text that came with the model, or else the file; null if there is none.</summary>
    SetupText? Read(string path)
    {
        if (setupTextAsset is not null)
            return new(setupTextAsset.Text, setupTextAsset.Path);
        try
        {
            if (File.Exists(path))
                return new(File.ReadAllText(path), filePath);
            message = $"(file '{path}' couldn't be found)";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Trundlex: {path}: {e.Message}");
        }
        return null;
    }
}
