using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>
/// Small named values stored in the account service: a summary of the player's progress, and the times of his backups.
/// </summary>
public sealed partial class AccountFiles
{
    /// <summary>Greatest number of vehicles that the summary lists by name.</summary>
    const int MostNamed = 25;

    /// <summary>
    /// Updates that wait to be sent to the account service, by name. Each function returns the values to store, and is called
    /// only when its update is sent, so that they are up to date.
    /// </summary>
    readonly OrderedDictionary<string, Func<Dictionary<string, JsonNode>>> SetObjectsRequestQueue =
    [];

    /// <summary>Whether values are being written to the service at present.</summary>
    bool settingObjects;

    /// <summary>Queues values to be written to the service. A newer request replaces a waiting one with the same name.</summary>
    internal void QueueSetObjects(string name, Func<Dictionary<string, JsonNode>> values)
    {
        SetObjectsRequestQueue[name] = values;
        if (!settingObjects)
            account.StartRoutine(SetObjectsProcessor());
    }

    IEnumerator SetObjectsProcessor()
    {
        settingObjects = true;
        try
        {
            double start = Clock.RealTime;
            while ((uploading || !downloadedFiles) && Clock.RealTime < start + 15)
                yield return Wait.RealSeconds(0.2f);
            while (SetObjectsRequestQueue.Count > 0)
            {
                (string name, var values) = SetObjectsRequestQueue.GetAt(0);
                SetObjectsRequestQueue.RemoveAt(0);
                Dictionary<string, JsonNode> written = values();
                bool answered = false;
                account.Client.Ask(
                    player => player.SetObjects(written),
                    version =>
                    {
                        Log.Detail($"Successfully SetObject {name} {version}");
                        answered = true;
                    },
                    error =>
                    {
                        Log.Warning($"SetObject Error for {name}: {error.Message}");
                        answered = true;
                    }
                );
                while (!answered)
                    yield return null;
            }
        }
        finally
        {
            settingObjects = false;
        }
    }

    /// <summary>Sends a summary of what the player owns to the account service.</summary>
    public void SetCloudPlayerData()
    {
        if (account.LoggedIn)
            QueueSetObjects("PlayerData", static () => new() { ["PlayerData"] = Summary() });
    }

    static JsonObject Summary()
    {
        List<VehiclePreset> owned = GarageManager.Instance.garageData.ownedVehicles ?? [];
        JsonObject vehicles = [];
        for (int i = 0; i < Math.Min(MostNamed, owned.Count); i++)
            vehicles[$"{i}{owned[i].vehicleName}"] = owned[i].modelId;
        if (owned.Count >= MostNamed)
            vehicles["totalAmount"] = owned.Count;
        BuildInfoSO build = BuildInfoSO.Current;
        return new()
        {
            ["Vehicles"] = vehicles,
            ["mult"] = MoneyManager.Instance.Living()?.mult,
            ["TestDate"] = DateTime.UtcNow,
            ["cash"] = MoneyManager.Instance.Living()?.score,
            ["ver"] = $"{build.version} {build.buildNumber}",
            ["ids"] = new JsonArray([
                .. NativeManager.playerData3.idHistory.Select(id => (JsonNode)id),
            ]),
        };
    }

    /// <summary>
    /// Handles the values that the account service has stored for the player: keeps the dates and descriptions of his
    /// backups, then goes on with the login by asking for his id.
    /// </summary>
    internal void OnReceivedObjects(IReadOnlyDictionary<string, JsonNode?> results)
    {
        foreach (var (name, value) in Members("BackupDates"))
            if (
                DateTime.TryParse(
                    $"{value}",
                    CultureInfo.InvariantCulture,
                    DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal,
                    out DateTime date
                )
            )
                (BackupDates ??= [])[name] = date;
        foreach (var (name, value) in Members("BackupInfos"))
            BackupInfos[name] = $"{value}";
        account.StartCloudHelloWorld();

        JsonObject Members(string name) => results.GetValueOrDefault(name) as JsonObject ?? [];
    }
}
