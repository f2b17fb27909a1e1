namespace Vostrane.Game;

/// <summary>The player's main record. It carries the two older ones.</summary>
[Serializable]
public class PlayerData3
{
    // The wheels of vehicles before they had builds: written, not read.
    public bool[,] ownedRims = new bool[30, 40];
    public bool[,] ownedTires = new bool[30, 40];

    /// <summary>Counters and flags; <see cref="AuxCell"/> names the cells in use.</summary>
    public int[,] auxData = new int[30, 40];

    public int[] installedRims = new int[30];
    public int[] installedTires = new int[30];
    public float[] rimScales = new float[30];
    public float[] tireScales = new float[30];
    public int[] rimColors = new int[30];
    public int[] wheelLevels = new int[30];
    public int[] wheelWidthLevels = new int[30];

    /// <summary>Names the player has used, newest first.</summary>
    public string?[] lastAliases = new string?[30];

    /// <summary>The id of the device's login, reused for every later one.</summary>
    public string lastId = "";
    public PlayerData? data1;
    public PlayerData2? data2;

    /// <summary>Whether the two older records are inside; without it they lie in files of their own.</summary>
    public bool containsOldData;

    /// <summary>Ids of all accounts that this save was logged in with, the first one first.</summary>
    public List<string> idHistory = [];

    /// <summary>Null in saves of older versions of the game; use <see cref="Progress"/>.</summary>
    public PlayerProgress? progress;

    internal PlayerProgress Progress => progress ??= new();

    /// <summary>Grows with every save: of two copies, the higher one is newer.</summary>
    internal int Version
    {
        get => AuxCell.Version.Of(this);
        set => AuxCell.Version.Of(this) = value;
    }
}
