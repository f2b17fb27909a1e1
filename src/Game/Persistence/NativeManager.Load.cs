using System.Collections;
using System.Globalization;

namespace Vostrane.Game;

/// <summary>Reads the save at the start, and its copies if it is damaged.</summary>
public partial class NativeManager
{
    /// <summary>Set once when the account changes: the files on this machine are another's.</summary>
    static bool skipLocalData;

    /// <summary>Whether the reading of local files, copies included, is over.</summary>
    public static bool loadedAllLocalData;
    bool noLocalData;
    bool loadingLocalData;
    public bool localDataCorrupted;

    /// <summary>The current data come from the save itself, not from one of its copies.</summary>
    bool isOwnSave;

    /// <summary>The place that the current garage was loaded from, for the log.</summary>
    string garageOrigin = "new";

    IEnumerator LoadAllLocalDataCoroutine()
    {
        if (!skipLocalData && !isUnsaved && !loadingLocalData)
        {
            loadingLocalData = true;
            // Wait a frame, so that the other managers and the first picture come first.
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

    /// <summary>Fills the live records from the save, or from the newer of its copies when it is damaged or gone.</summary>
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
                // The save folder gets a whole save again as soon as one is allowed.
                postponed = true;
            }
            else if (save.Damaged)
            {
                Log.Error("Local data corrupted");
                GameEventLogger.LogEvent(GameEventLogger.eventType.Error, "Local data corrupted");
                localDataCorrupted = true;
                KeepDamagedFiles();
                // A partly readable save is better than nothing, until the account's copies are here.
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
        openOrders = save.Orders;
        SetNewPlayerData();
    }

    /// <summary>Writes into the diary what happened to the player's data, so that support can tell how a garage was lost.</summary>
    static void Note(string text) => GameEventLogger.LogEvent(GameEventLogger.eventType.Data, text);

    static void NoteProblem(string text) =>
        GameEventLogger.LogEvent(GameEventLogger.eventType.API, text);

    /// <summary>Copies damaged files aside before the next save overwrites them: parts of them may still be saved.</summary>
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
