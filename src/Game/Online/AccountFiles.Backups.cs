using System.Collections;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>
/// Daily backups of the player's garage in the account service. There are three, and each new one replaces the oldest.
/// </summary>
public sealed partial class AccountFiles
{
    const string BackupName = "garageDataNB";
    const int Backups = 3;

    /// <summary>File names of the backups in the account service.</summary>
    public static IEnumerable<string> BackupNames =>
        Enumerable.Range(1, Backups).Select(static number => $"{BackupName}{number}");

    /// <summary>Time when each backup was made (UTC); null until the service has answered.</summary>
    public Dictionary<string, DateTime>? BackupDates;

    /// <summary>Description of each backup: version, value and number of vehicles.</summary>
    public readonly Dictionary<string, string> BackupInfos = [];

    // The backup that was started in this run of the game. attemptedBackupId: its id, empty if there is none.
    // todayBackupQueuedSuccessfully: whether it is queued for upload. todayBackupFinalized: whether it has been uploaded.
    string attemptedBackupId = "";
    bool todayBackupQueuedSuccessfully;
    bool todayBackupFinalized;

    /// <summary>Uploads a packed garage as today's backup, if one is due.</summary>
    public void BackupGarageData(string compressedGarage)
    {
        if (BackupDates == null && !downloadedFiles)
        {
            Log.Detail($"BACKUP: dates is null, haven't downloaded data, skipping");
            return;
        }
        BackupDates ??= [];
        DateTime now = DateTime.UtcNow;
        bool isOpen =
            attemptedBackupId != "" && !(todayBackupQueuedSuccessfully && todayBackupFinalized);
        if (!isOpen && BackupDates.Values.Any(date => date >= now.AddDays(-1)))
        {
            Log.Detail($"BACKUP: newest is not older than a day, not backing up");
            return;
        }
        if (!isOpen)
            attemptedBackupId =
                BackupDates.Count < Backups
                    ? $"{BackupName}{BackupDates.Count + 1}"
                    : BackupDates.MinBy(static backup => backup.Value).Key;
        Log.Detail($"BACKUP: backing up as {attemptedBackupId}");
        (todayBackupQueuedSuccessfully, todayBackupFinalized) = (false, false);
        AddEntityFileAndUpload(attemptedBackupId, compressedGarage);
        SetBackupDate(attemptedBackupId, now);
        account.StartRoutine(WaitToSetCloudBackupsData());
    }

    void SetBackupDate(string backupName, DateTime date)
    {
        BackupDates![backupName] = date;
        PlayerGarageData garage = GarageManager.Instance.garageData;
        BackupInfos[backupName] =
            $"v{garage.Version},w{GarageManager.Instance.CalculateGaragePointWorth()},amt{garage.ownedVehicles?.Count ?? 0}";
    }

    IEnumerator WaitToSetCloudBackupsData()
    {
        for (float waited = 0; uploading && waited < 3; waited += 0.5f)
            yield return Wait.RealSeconds(0.5f);
        if (!account.LoggedIn)
            yield break;
        Log.Detail($"setting backup objects");
        QueueSetObjects(
            "BackupDates",
            () =>
                new()
                {
                    ["BackupDates"] = Object(BackupDates!, static date => date.ToString("o")),
                    ["BackupInfos"] = Object(BackupInfos, static info => info),
                }
        );

        static JsonObject Object<T>(Dictionary<string, T> table, Func<T, string> text) =>
            new(table.Select(e => KeyValuePair.Create(e.Key, (JsonNode?)text(e.Value))));
    }
}
