using System.Collections;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Logging in, and what follows every login.</summary>
public partial class BackendLogin
{
    public string entityId { get; private set; } = "";
    DateTime firstLogin = DateTime.MaxValue;

    /// <summary>Whether the account is younger than a day: then its stars in the truck show don't count yet.</summary>
    internal bool IsYoung => ShowSchedule.ShowTime - firstLogin < TimeSpan.FromDays(1);

    /// <summary>The player's country in two letters, if it is known.</summary>
    string countryCode = "";

    /// <summary>Logs in once the save has been read, which knows its account.</summary>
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

    /// <summary>The id that the account is found by: the save's, or for a new save this device's.</summary>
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

    /// <summary>Takes who the player is, then fetches what the rest of the game needs.</summary>
    void OnLoginSuccess(LoginResult result, Action? SuccessAction, bool downloadFiles)
    {
        Log.Detail($"Logged in!");
        failedLogins = 0;
        NativeManager.playerData3.lastId = ReturnMobileID();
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
            // After a second login the files may still be on their way.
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
        SettingsDataManager.imperialUnits.Default = countryCode is "US" or "GB" or "CA";
    }

    /// <summary>Seconds until the first new try after a failed login, and the longest pause between two.</summary>
    const float FirstPause = 10;
    const float LongestPause = 120;

    /// <summary>Logins that failed since the last that went well.</summary>
    int failedLogins;

    void OnLoginFailure(BackendError error)
    {
        Log.Warning($"Login failed, Details: {error.Report}");
        GameEventLogger.LogApi($"SSO: DeviceId Login failed {error.Message}");
        if (failedLogins++ == 0)
            Notices.Current?.TellLater("LoginFailed");
        // The game begins with what is on this machine.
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

    /// <summary>The player's id at the service; rooms and reports know him by it.</summary>
    public string hello { get; private set; } = "";

    /// <summary>Asks who the player is.</summary>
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
        List<string> history = NativeManager.playerData3.idHistory ??= [];
        if (!history.Contains(hello))
            history.Add(hello);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.Hello,
            $"{hello} {MultiplayerManager.instance.Naming.myName}"
        );
        // The garage takes them over from the save a little later.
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
