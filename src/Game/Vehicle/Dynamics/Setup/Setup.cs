using System.Globalization;

namespace Vostrane.Game;

/// <summary>Reads a vehicle's set-up file and copies its values into the vehicle's components.</summary>
[Order(-600)]
public partial class Setup : Component
{
    /// <summary>Content of the set-up file; empty until one is loaded.</summary>
    SetupText text = new("", "");

    /// <summary>True while a set-up is being loaded; other components wait for the end.</summary>
    public bool loadingSetup { get; private set; }

    /// <summary>Path of the set-up file, relative or absolute; if it is empty, nothing is loaded.</summary>
    public string filePath = "";

    /// <summary>Error message of the last loading or saving; empty if it went well.</summary>
    string message = "";

    /// <summary>The set-up file that came with the vehicle's model; used instead of the file at the path.</summary>
    public TextAsset? setupTextAsset;

    /// <summary>Whether the set-up is loaded by itself when this component is switched on.</summary>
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
            LoadSetup();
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

    /// <summary>Weight in kilograms of a stock model's body, read from its set-up file. The vehicle needn't be loaded.</summary>
    public static float WeightOf(int model) => Stock(model, "body", "weight");

    /// <summary>Weight in kilograms that wheels and axles add to a usual body.</summary>
    internal const float Wheels = 600;

    /// <summary>Horsepower for each kilogram of a stock model, which tells how quick it is on a straight.</summary>
    public static float PullOf(int model) =>
        Stock(model, "engine", "maxPower") / (WeightOf(model) + Wheels);

    static float Stock(int model, string part, string value)
    {
        string path = FileOf(model);
        return new SetupText(Resources.Load<TextAsset>(path)?.Text ?? "", path).Number(
            part,
            value,
            0
        );
    }

    /// <summary>Path of a model's set-up file below the content folder, without its extension.</summary>
    public static string FileOf(int model) => $"Vehicles/Setups/{model}";

    string SetupPath =>
        filePath
            .Replace('/', Path.DirectorySeparatorChar)
            .Replace('\\', Path.DirectorySeparatorChar);

    /// <summary>Loads the vehicle's set-up file and applies its values.</summary>
    public void LoadSetup()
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

    /// <summary>Changes a number in the set-up and applies it to the vehicle.</summary>
    public void Change(string section, string key, float value)
    {
        text = text.With(section, key, value.ToString("G7", CultureInfo.InvariantCulture));
        TakeAll();
    }

    /// <summary>Writes the changed set-up back to its file; false if that fails.</summary>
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

    /// <summary>Reads the set-up that came with the model, or else the file at the path; null if there is neither.</summary>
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
