using System.Globalization;

namespace Vostrane.Game;

/// <summary>Title data, which the service sends to every player: prices, missions, versions and limits.</summary>
public sealed class TitleData(BackendClient client)
{
    const int MissionLevels = 7;

    /// <summary>Missions of each level as sent by the service; null while the built-in ones are used.</summary>
    public string[]? missionInfos { get; private set; }

    /// <summary>Raised with the missions of all levels when the service has sent them.</summary>
    public static event Action<string[]>? MissionsTold;

    public int latestVersionAndroid { get; private set; }
    public int latestVersionIOS { get; private set; }

    /// <summary>
    /// This game's version as a number; 0 until the service has told the newest version, with which it is compared.
    /// </summary>
    public int currentBuild { get; private set; }

    /// <summary>Whether a newer version of the game is available.</summary>
    public bool updateAvailable;

    /// <summary>Whether players can sign in to the server with an outside provider.</summary>
    public bool HasSignIn { get; private set; }

    /// <summary>Greatest number of levels that a player may publish.</summary>
    public int customMapsMaxUploadedPerUser = 10;

    /// <summary>Fires with all title data when the service has sent it.</summary>
    public static event Action<IReadOnlyDictionary<string, string>>? TitleDataTold;

    /// <summary>The truck show's phases, days and prices.</summary>
    public ShowSchedule Show { get; } = new();

    /// <summary>
    /// Requests title data from the service, such as prices and missions: the values with these keys, or all values if none
    /// are given.
    /// </summary>
    public void Ask(params string[] keys) =>
        client.Ask(
            player => player.TitleData(keys),
            HandleTitleData,
            static error => Log.Warning($"Got error getting titleData: {error.Report}")
        );

    /// <summary>Stores the values that were sent; all others stay as they are.</summary>
    internal void HandleTitleData(IReadOnlyDictionary<string, string> data)
    {
        TitleDataTold?.Invoke(data);
        TakeMissions(data);
        if (data.TryGetValue("LatestVersionAndroid", out string? version))
        {
            latestVersionAndroid = Whole(version);
            GameEventLogger.LogApi($"Got latest And {latestVersionAndroid}");
        }
        if (data.TryGetValue("LatestVersionIOS", out version))
        {
            latestVersionIOS = VersionNumber(version);
            GameEventLogger.LogApi($"Got latest iOS {latestVersionIOS}");
        }
        if (data.TryGetValue("customMapsMaxUploadedPerUser", out string? maps))
        {
            customMapsMaxUploadedPerUser = Whole(maps);
            GameEventLogger.LogApi(
                $"Got {customMapsMaxUploadedPerUser} customMapsMaxUploadedPerUser"
            );
        }
        if (data.TryGetValue("signInProvider", out string? provider))
            HasSignIn = provider != "";
        Show.Take(data);
        currentBuild = VersionNumber(BuildInfoSO.Current.version);
        updateAvailable = currentBuild < latestVersionAndroid;
    }

    /// <summary>Replaces the built-in missions by those of the service, if it has sent them for all levels.</summary>
    void TakeMissions(IReadOnlyDictionary<string, string> data)
    {
        string?[] infos =
        [
            .. Enumerable
                .Range(1, MissionLevels)
                .Select(level => data.GetValueOrDefault($"Missions{level}")),
        ];
        if (infos.Contains(null))
            return;
        missionInfos = infos!;
        MissionsTold?.Invoke(missionInfos);
        Log.Detail($"API Got missions");
    }

    /// <summary>
    /// Turns a version into a number: 2.41.3 becomes 2413. Versions compare correctly only if all have equally many digits.
    /// Published levels store this number.
    /// </summary>
    static int VersionNumber(string version) => Whole(version.Replace(".", ""));

    /// <summary>Reads a whole number; any other text counts as 0.</summary>
    internal static int Whole(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
            ? number
            : 0;
}
