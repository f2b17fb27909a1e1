using System.Collections;
using System.Globalization;
using System.IO.Compression;
using System.Text;

namespace Vostrane.Game;

/// <summary>
/// Log of what happens to the player: missions, money, purchases. It is kept in files and uploaded to his account, so that
/// support can look up his history.
/// </summary>
public sealed class GameEventLogger : Component
{
    /// <summary>Kinds of log entries. Unused ones stay in the list, because the numbers of all others must not change.</summary>
    public enum eventType
    {
        SessStart,
        SessEnd,
        MissStart,
        MissEnd,
        MoneyEarn,
        MoneySpend,
        VehBuy,
        VehSell,
        UpgBuy,
        UpgSell,
        MPJoin,
        MPLeave,
        RoomInfo,
        PlrJoin,
        PlrLeft,
        ChatSnd,
        ChatRcv,
        WnchByMe,
        WinchedPlayer,
        SlmmdByMe,
        Slammed,
        MutedByMe,
        MutedMe,
        UnMtdByMe,
        UnMtdMe,
        BuyInApp,
        InAppErr,
        StrtChekt,
        Rename,
        Error,
        Hello,
        Collision,
        DeviceInfo,
        GetQdMod,
        LoadedMap,
        GotBans,
        Banned,
        Ftue,
        Crate,
        Drag,
        Worth,
        Data,
        API,
    }

    const string EventFile = "eventLog.log";
    const string PurchaseFile = "pLog.log";

    // A log file that is longer than LongFile characters is shortened to its last KeptOfFile characters.
    const int LongFile = 150_000;
    const int KeptOfFile = 99_999;

    /// <summary>Length in characters from which the log is shortened while the game runs.</summary>
    const int LongRun = 2 * LongFile;

    /// <summary>Seconds of game time within which several collisions count as one.</summary>
    const float SlamInterval = 2;

    static GameEventLogger? instance;

    /// <summary>Log entries of this run of the game, after those that earlier runs have left in the log file.</summary>
    readonly StringBuilder eventLog = new();

    /// <summary>Log of purchases made before this start of the game. Later ones are written only to the file.</summary>
    string pLog = "";

    int logVersion;
    int lastUploadLogVersion = -1;
    double lastSlamTime = double.NegativeInfinity;

    public static GameEventLogger? Instance => instance.Living();

    protected override void OnCreated()
    {
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Object.SurviveSceneLoads();
        eventLog.Append(ReadTrimmed(EventFile));
        pLog = ReadTrimmed(PurchaseFile);
        StartRoutine(UploadWhenChanged());
        string now = DateTime.UtcNow.ToString(CultureInfo.InvariantCulture);
        LogEvent(eventType.SessStart, $"-----NEW-SESSION---- {now}");
    }

    /// <summary>Deletes the log files and logs nothing more in this run, because the player has deleted his account.</summary>
    internal static void DeleteFiles()
    {
        if (Instance is { } log)
            GameObject.Destroy(log);
        instance = null;
        foreach (string file in (string[])[EventFile, PurchaseFile])
            File.Delete(PathOf(file));
    }

    /// <summary>Logs a message about the account service.</summary>
    internal static void LogApi(string text) => LogEvent(eventType.API, text);

    protected override void OnQuit() => LogEvent(eventType.SessEnd, "--SessionEnd--");

    static string PathOf(string file) => Path.Combine(DataFolder.Path, file);

    static string ReadTrimmed(string file)
    {
        if (NativeManager.isUnsaved || !File.Exists(PathOf(file)))
            return "";
        try
        {
            string text = File.ReadAllText(PathOf(file));
            if (text.Length <= LongFile)
                return text;
            text = text[^KeptOfFile..];
            File.WriteAllText(PathOf(file), text);
            return text;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} can't be read: {e.Message}");
            return "";
        }
    }

    static void Append(string file, string line)
    {
        if (NativeManager.isUnsaved)
            return;
        try
        {
            File.AppendAllText(PathOf(file), line + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{file} can't be written: {e.Message}");
        }
    }

    public static void LogEvent(eventType type, string details)
    {
        LogEvent($"{type}: {details}");
        if (type == eventType.BuyInApp)
            LogIap(details);
    }

    /// <summary>Logs a hard collision between players' vehicles. Further collisions in the next two seconds are skipped.</summary>
    public static void LogSlam(string details)
    {
        if (Instance is not { } diary || Clock.Time < diary.lastSlamTime + SlamInterval)
            return;
        diary.lastSlamTime = Clock.Time;
        LogEvent(eventType.Slammed, details);
    }

    public static void LogEvent(string eventToLog)
    {
        Log.Info(eventToLog);
        if (Instance is not { } diary)
            return;
        string line = $"{DateTime.UtcNow:HH:mm:ss}: {eventToLog}";
        diary.eventLog.Append('\n').Append(line);
        diary.logVersion++;
        Append(EventFile, line);
        if (diary.eventLog.Length > LongRun)
            diary.Shorten();
    }

    /// <summary>Drops the oldest entries, so that the log stays small even when the game runs for hours.</summary>
    void Shorten()
    {
        eventLog.Remove(0, eventLog.Length - KeptOfFile);
        if (NativeManager.isUnsaved)
            return;
        try
        {
            File.WriteAllText(PathOf(EventFile), $"{eventLog}\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{EventFile} can't be written: {e.Message}");
        }
    }

    /// <summary>Adds a line to the log of purchases.</summary>
    public static void LogIap(string iapDetails) => Append(PurchaseFile, iapDetails);

    IEnumerator UploadWhenChanged()
    {
        while (true)
        {
            if (logVersion != lastUploadLogVersion)
                yield return UploadLog();
            yield return Wait.RealSeconds(10);
        }
    }

    /// <summary>
    /// Uploads the end of the log to the player's account. It is compressed on another thread, because that would take too
    /// long for a frame.
    /// </summary>
    IEnumerator UploadLog()
    {
        lastUploadLogVersion = logVersion;
        int length = eventLog.Length;
        int kept = length > 100_000 ? 99_998 : length;
        string events = eventLog.ToString(length - kept, kept);
        Task<string> packing = Task.Run(() =>
            Convert.ToBase64String(
                Zlib.Compress(Encoding.UTF8.GetBytes(events), CompressionLevel.SmallestSize)
            )
        );
        // Waits for at least one frame, because the account is created after this component.
        do yield return null;
        while (!packing.IsCompleted && !Clock.IsStepped);
        if (events != "")
            BackendLogin.Instance.AccountFiles.AddEntityFileAndUpload(EventFile, packing.Result);
        BackendLogin.Instance.AccountFiles.AddEntityFileAndUpload(
            PurchaseFile,
            pLog.Length > 25_000 ? pLog[^24_900..] : pLog
        );
    }
}
