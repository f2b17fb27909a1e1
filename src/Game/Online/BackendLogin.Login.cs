using System.Collections;
using System.Text.RegularExpressions;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Logging in, and what follows every login.</summary>
public partial class BackendLogin
{
    public string entityId { get; private set; } = "";
    public string entityType { get; private set; } = "";

    /// <summary>A day after the player's last login before this one.</summary>
    public DateTime lastLogin { get; private set; } = DateTime.MinValue;
    DateTime firstLogin = DateTime.MaxValue;

    /// <summary>The player's country in two letters, if it is known.</summary>
    string countryCode = "";

    /// <summary>A name in rooms with its six digits, as the account keeps them.</summary>
    [GeneratedRegex(@"^(.*?)(\d{6})$")]
    private static partial Regex NumberedName();

    /// <summary>The save knows the account that it was made with, so it is read first.</summary>
    IEnumerator LoginWhenKnown()
    {
        while (!NativeManager.loadedAllLocalData)
            yield return null;
        Login();
    }

    /// <summary>Fires with the id of a text that the next menu is to show to the player.</summary>
    public static event Action<string>? Noted;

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
        (entityId, entityType) = (result.EntityId, result.EntityType);
        if (result.LastLogin is { } last)
        {
            lastLogin = last.AddDays(1);
            if (result.Created is { } created)
            {
                firstLogin = created;
                Log.Detail($"Created {firstLogin}");
            }
            if (result.DisplayName is { } name)
                TakeName(name);
        }
        if (downloadFiles)
        {
            Client.Ask(
                static player => player.Objects(),
                AccountFiles.OnReceivedObjects,
                OnBackendError
            );
            // After a second login the files may still be on their way.
            if (AccountFiles.GlobalFileLock == 0)
                AccountFiles.LoadAllFiles();
            ClientGetTitleData();
        }
        if (Machines is { } machines)
            Client.Ask(
                _ => machines.List(),
                all =>
                {
                    IsOnlyMachine = all.Count == 1;
                    Changed?.Invoke();
                },
                OnBackendError
            );
        PlayerFigures.RefreshCrateStat();
        GetAvailableItemIds();
        PlayerFigures.RefreshRenameStat();
        MultiplayerManager.instance.Bans.RequestBanStates();
        GetCurrencies();
        SuccessAction?.Invoke();
        countryCode = result.Country ?? countryCode;
        SettingsDataManager.imperialUnits.Default = countryCode is "US" or "GB" or "CA";
    }

    static void TakeName(string name)
    {
        if (NumberedName().Match(name) is { Success: true, Groups: [_, var plain, var digits] })
        {
            MultiplayerManager rooms = MultiplayerManager.instance;
            (rooms.myName, rooms.myNameId) = (plain.Value, digits.Value);
            LogApi($"Got nickname {plain}, ID: {digits}");
        }
        else
            LogApi($"Got nickname {name}, but no numeric ID detected");
    }

    /// <summary>Seconds until the first new try after a failed login, and the longest pause between two.</summary>
    const float FirstPause = 10;
    const float LongestPause = 120;

    /// <summary>Logins that failed since the last that went well.</summary>
    int failedLogins;

    void OnLoginFailure(BackendError error)
    {
        Log.Warning($"Login failed, Details: {error.Report}");
        LogApi($"SSO: DeviceId Login failed {error.Message}");
        if (failedLogins++ == 0)
            Noted?.Invoke("LoginFailed");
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

    /// <summary>Takes note of requests that failed and need no more than that.</summary>
    static void OnBackendError(BackendError error) =>
        Log.Warning($"Backend call failed. Details: {error.Report}");

    static void LogApi(string text) =>
        GameEventLogger.LogEvent(GameEventLogger.eventType.API, text);
}
