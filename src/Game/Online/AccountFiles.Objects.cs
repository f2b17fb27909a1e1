using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>Small named values at the service: a summary of the player's progress, and when his garage was backed up.</summary>
public sealed partial class AccountFiles
{
    /// <summary>The number of vehicles that the summary names at most.</summary>
    const int MostNamed = 25;

    /// <summary>Values that wait to be written, by the first name of each request. They are made when their turn comes.</summary>
    readonly OrderedDictionary<string, Func<Dictionary<string, JsonNode>>> SetObjectsRequestQueue =
    [];

    /// <summary>Values are being written.</summary>
    bool settingObjects;

    /// <summary>Queues values to be written. Of several requests for the same name only the newest counts.</summary>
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

    /// <summary>Tells the service what the player owns.</summary>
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

    /// <summary>Takes what the service knows of earlier backups, then asks who the player is.</summary>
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
