using System.Collections;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Logs the player in to the account service, and loads what the game needs after each login.</summary>
public partial class BackendLogin
{
    public string entityId { get; private set; } = "";
    DateTime firstLogin = DateTime.MaxValue;

    /// <summary>Whether the account is less than a day old. Its votes in the truck show don't count yet.</summary>
    internal bool IsYoung => ShowSchedule.ShowTime - firstLogin < TimeSpan.FromDays(1);

    /// <summary>The player's country as a two-letter code, empty if unknown.</summary>
    string countryCode = "";

    /// <summary>
    /// Waits until the save has been read, because it contains the id with which the player logs in, and then logs in.
    /// </summary>
    IEnumerator LoginWhenKnown()
    {
        while (!NativeManager.loadedAllLocalData)
            yield return null;
        Login();
    }

    public void Login()
    {
        Log.Detail($"SSO: DID chosen");
        LoginBackendWithDeviceId();
    }

    /// <summary>
    /// Device id with which the player logs in: the one stored in his save, or this device's own id if the save has none yet.
    /// </summary>
    static string ReturnMobileID()
    {
        string saved = NativeManager.playerData3.lastId;
        if (saved != "")
            return saved;
        if (!Preferences.Has("deviceId"))
        {
            Preferences.SetText("deviceId", Guid.NewGuid().ToString("N"));
            Preferences.Save();
        }
        return Preferences.GetText("deviceId");
    }

    void LoginBackendWithDeviceId() =>
        Client.LogIn(
            ReturnMobileID(),
            LanguageManager.SystemCountry(),
            result => OnLoginSuccess(result, null, true),
            OnLoginFailure
        );

    /// <summary>
    /// Called after a successful login: stores what the service has sent about the account, then requests the other data that
    /// the game needs, such as the player's files.
    /// </summary>
    void OnLoginSuccess(LoginResult result, Action? SuccessAction, bool downloadFiles)
    {
        Log.Detail($"Logged in!");
        failedLogins = 0;
        NativeManager.playerData3.NoteLogin(ReturnMobileID());
        entityId = result.EntityId;
        if (result.LastLogin is { } last)
        {
            if (result.Created is { } created)
            {
                firstLogin = created;
                Log.Detail($"Created {firstLogin}");
            }
            if (result.DisplayName is { } name)
                AccountConduct.TakeName(name);
        }
        if (downloadFiles)
        {
            Client.Ask(
                static player => player.Objects(),
                AccountFiles.OnReceivedObjects,
                BackendClient.OnErrorShared
            );
            // If the player has logged in twice, the downloads of the first login may still be running. Then no new ones are
            // started.
            if (AccountFiles.GlobalFileLock == 0)
                AccountFiles.LoadAllFiles();
            TitleData.Ask();
        }
        if (Machines is { } machines)
            Client.Ask(
                _ => machines.List(),
                all =>
                {
                    IsOnlyMachine = all.Count == 1;
                    TellChanged();
                },
                BackendClient.OnErrorShared
            );
        PlayerFigures.RefreshCrateStat();
        Shop.GetAvailableItemIds();
        PlayerFigures.RefreshRenameStat();
        MultiplayerManager.instance.Bans.RequestBanStates();
        Shop.GetCurrencies();
        SuccessAction?.Invoke();
        countryCode = result.Country ?? countryCode;
        SettingsDataManager.imperialUnits.Suggest(countryCode is "US" or "GB" or "CA");
    }

    /// <summary>
    /// Seconds from the first failed login to the next try. The pauses get longer, up to <see cref="LongestPause"/> seconds.
    /// </summary>
    const float FirstPause = 10;
    const float LongestPause = 120;

    /// <summary>Number of failed logins since the last successful one.</summary>
    int failedLogins;

    void OnLoginFailure(BackendError error)
    {
        Log.Warning($"Login failed, Details: {error.Report}");
        GameEventLogger.LogApi($"SSO: DeviceId Login failed {error.Message}");
        if (failedLogins++ == 0)
            Notices.Current?.TellLater("LoginFailed");
        // If the login fails before the player's files have been downloaded, the game starts with the files on this machine.
        if (!AccountFiles.downloadedFiles)
            NativeManager.Instance.GoOnOffline();
        StartRoutine(LogInAgain(Math.Min(FirstPause * failedLogins, LongestPause)));
    }

    IEnumerator LogInAgain(float pause)
    {
        yield return Wait.RealSeconds(pause);
        if (!LoggedIn)
            Login();
    }

    /// <summary>
    /// The player's id in the account service, which is also used in rooms and reports. It is the answer to the service's
    /// function "helloWorld".
    /// </summary>
    public string hello { get; private set; } = "";

    /// <summary>
    /// Asks the account service for the player's id, and reports the player's points for the leaderboard of the richest
    /// players.
    /// </summary>
    internal void StartCloudHelloWorld()
    {
        if (LoggedIn)
            Client.Run("helloWorld", new() { ["inputValue"] = "YOUR NAME" }, OnCloudHelloWorld);
        PlayerFigures.ReportRiches();
    }

    void OnCloudHelloWorld(JsonObject? result)
    {
        if (result?["messageValue"] is not { } id)
            return;
        hello = $"{id}";
        Log.Detail($"API helloWorld {hello}");
        NativeManager.playerData3.NoteAccount(hello);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.Hello,
            $"{hello} {MultiplayerManager.instance.Naming.myName}"
        );
        // Counts the vehicles in the save for the log entry below, because the garage hasn't loaded them yet.
        int vehicles = NativeManager.garageData.ownedVehicles?.Count ?? 0;
        if (MoneyManager.Instance is { } wallet)
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.Hello,
                $"Logged in with {wallet.score} pts, {wallet.mult} mult, {vehicles} vehicles"
            );
        (int width, int height) = Window.Size;
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.DeviceInfo,
            $"{Device.Model} {Device.System} B: {BuildInfoSO.Current.version}CPU:{Device.Processor} Mem:{Device.MemoryMegabytes}Scr: {width}x{height}Set: {Device.Settings}"
        );
    }
}
