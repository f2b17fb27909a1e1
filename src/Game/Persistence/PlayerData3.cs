namespace Vostrane.Game;

/// <summary>
/// The player's main saved record. It also contains the two older ones, <see cref="PlayerData"/> and <see
/// cref="PlayerData2"/>.
/// </summary>
[Serializable]
public class PlayerData3
{
    // Wheels and tyres that the player owned in old versions of the game. They are still written, but never read.
    public bool[,] ownedRims = new bool[30, 40];
    public bool[,] ownedTires = new bool[30, 40];

    /// <summary>
    /// Table of numbers about the player's progress, gifts and purchases. <see cref="AuxCell"/> tells what each cell stands
    /// for.
    /// </summary>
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

    /// <summary>Id of the device that first logged in with this save. All later logins use it too.</summary>
    public string lastId = "";
    public PlayerData? data1;
    public PlayerData2? data2;

    /// <summary>
    /// Whether <see cref="data1"/> and <see cref="data2"/> are saved in this record. In older saves they are in separate
    /// files.
    /// </summary>
    public bool containsOldData;

    /// <summary>Ids of all accounts in which this save was used, in order.</summary>
    public List<string> idHistory = [];

    /// <summary>
    /// Mission records and goals. Null in saves of older versions of the game, so use <see cref="Progress"/> instead.
    /// </summary>
    public PlayerProgress? progress;

    internal PlayerProgress Progress => progress ??= new();

    /// <summary>Replaces the mission records and goals in this record by those from another copy of the save.</summary>
    internal void TakeProgress(PlayerProgress? other) => progress = other;

    /// <summary>Creates empty values for fields that don't exist in saves of older versions of the game.</summary>
    internal void FillMissing()
    {
        idHistory ??= [];
        lastId ??= "";
    }

    /// <summary>Notes the device with which the player has logged in; all later logins use its id too.</summary>
    internal void NoteLogin(string device) => lastId = device;

    /// <summary>Adds an account to those in which this save was used.</summary>
    internal void NoteAccount(string id)
    {
        if (!idHistory.Contains(id))
            idHistory.Add(id);
    }

    /// <summary>
    /// Records that the player has bought a starter pack, which raises the points that he earns. Does nothing if <c>item</c>
    /// is another item of the shop.
    /// </summary>
    internal void NoteStarterPack(string item)
    {
        if (item == "starter_small")
            AuxCell.SmallStarterPack.Of(this) = 1;
        if (item == "starter_large")
            AuxCell.LargeStarterPack.Of(this) = 1;
    }

    /// <summary>Stores how many crawl routes the player has completed in a level, unless the stored number is higher.</summary>
    internal void KeepCrawls(int scene, int completed)
    {
        ref int stored = ref AuxCell.CrawlRoutes(scene).Of(this);
        stored = Math.Max(stored, completed);
    }

    /// <summary>
    /// Version of the record, which grows with every save. Of two copies, the one with the higher version is newer.
    /// </summary>
    internal int Version
    {
        get => AuxCell.Version.Of(this);
        set => AuxCell.Version.Of(this) = value;
    }
}
