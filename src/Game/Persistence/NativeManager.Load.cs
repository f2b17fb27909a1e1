using System.Collections;
using System.Globalization;

namespace Vostrane.Game;

/// <summary>Reads the save when the game starts, or its backup copies if it is damaged.</summary>
public partial class NativeManager
{
    /// <summary>
    /// True if the player has chosen the account's save instead of the one on this machine, which is then ignored once.
    /// </summary>
    static bool skipLocalData;

    /// <summary>Whether all local files have been read, including the backup copies.</summary>
    public static bool loadedAllLocalData;
    bool noLocalData;
    bool loadingLocalData;
    public bool localDataCorrupted;

    /// <summary>True if the current data were read from the save itself, not from a backup copy.</summary>
    bool isOwnSave;

    /// <summary>The place that the current garage was loaded from, for the log.</summary>
    string garageOrigin = "new";

    IEnumerator LoadAllLocalDataCoroutine()
    {
        if (!skipLocalData && !isUnsaved && !loadingLocalData)
        {
            loadingLocalData = true;
            // Waits a frame, so that the other managers start and the first image is shown before the save is read.
            yield return null;
            LoadNewestWholeSave();
            if (Preferences.GetBool(TakenBackKey))
                IncrementVersionBy100k();
            Preferences.Delete(TakenBackKey);
            loadingLocalData = false;
            Log.Info("Loaded Data");
        }
        StartRoutine(SaveTimeout());
        if (GameStateManager.isMenu)
            PlayerVehicle.Upgrader.Living()?.Refresh();
        loadedAllLocalData = true;
    }

    /// <summary>Loads the save, or the newer of its backup copies if the save is damaged or missing.</summary>
    void LoadNewestWholeSave()
    {
        SaveReader save = new(new(SaveFolder()));
        isOwnSave = !save.Damaged && !save.Empty;
        save.Problems.ForEach(NoteProblem);
        if (save.Damaged || save.Empty)
        {
            SaveReader[] copies =
            [
                new(new(SaveFolder("backup1"))),
                new(new(SaveFolder("backup2"))),
            ];
            foreach (SaveReader each in copies)
                each.Problems.ForEach(NoteProblem);
            SaveReader? copy = copies
                .Where(copy => !copy.Damaged && copy.Main != null && copy.Garage != null)
                .MaxBy(copy => copy.Garage!.Version);
            saveIsDamaged = save.Damaged;
            if (copy != null)
            {
                int number = Array.IndexOf(copies, copy) + 1;
                Log.Warning($"The save is damaged or gone; copy {number} stands in for it.");
                Note($"Main Save failed to load, loading backup {number}");
                Tell("localDataRestored");
                save = copy;
                // The restored data are only in memory so far. This flag makes the game write them to the save folder as soon
                // as saving is allowed.
                postponed = true;
            }
            else if (save.Damaged)
            {
                Log.Error("Local data corrupted");
                GameEventLogger.LogEvent(GameEventLogger.eventType.Error, "Local data corrupted");
                localDataCorrupted = true;
                KeepDamagedFiles();
                // Reads as much as possible of the damaged save. The player can use that until his account's copy of the save
                // has been downloaded.
                save = new(new(SaveFolder()), asItIs: true);
            }
        }
        noLocalData = save.Main == null;
        PlayerData3 = save.Main ?? new();
        PlayerData = save.First ?? new();
        PlayerData2 = save.Second ?? new();
        garageData = save.Garage ?? new();
        if (save.Garage != null)
            garageOrigin = save.IsGaragePacked ? "local archived" : "local non archived";
        orders = save.Orders;
        SetNewPlayerData();
    }

    /// <summary>Logs what happened to the player's data, so that support can find out how a garage was lost.</summary>
    static void Note(string text) => GameEventLogger.LogEvent(GameEventLogger.eventType.Data, text);

    static void NoteProblem(string text) =>
        GameEventLogger.LogEvent(GameEventLogger.eventType.API, text);

    /// <summary>
    /// Copies damaged files to another folder before the next save overwrites them: some of their data may still be
    /// recovered.
    /// </summary>
    static void KeepDamagedFiles()
    {
        string kept = Path.Combine(
            DataFolder.Path,
            "damaged",
            DateTime.UtcNow.ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture)
        );
        try
        {
            foreach (string folder in (string[])["", "backup1", "backup2"])
            {
                if (!Directory.Exists(SaveFolder(folder)))
                    continue;
                string to = Path.Combine(kept, folder);
                Directory.CreateDirectory(to);
                foreach (string file in Directory.GetFiles(SaveFolder(folder)))
                    File.Copy(file, Path.Combine(to, Path.GetFileName(file)), true);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The damaged save can't be kept in {kept}: {e.Message}");
        }
    }
}
