using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Rewards and charges of gold and rare parts, which the service decides itself.</summary>
public partial class BackendLogin
{
    /// <summary>The factor on gold and rare parts for missions and crates.</summary>
    public const int CurrencyMultiplier = 2;

    /// <summary>The player's id at the service; rooms and reports know him by it.</summary>
    public string hello { get; private set; } = "";

    /// <summary>The number of further tries for a reward, and the seconds between them.</summary>
    const int NewTries = 10;
    const float TryPause = 6;

    /// <summary>
    /// Has the service give something. It has a number, so that it can be asked for until an answer comes, and yet is given
    /// once.
    /// </summary>
    /// <param name="failed">Called once nobody asks any more.</param>
    internal void Earn(
        string function,
        JsonObject values,
        Action<JsonObject?>? answer = null,
        Action? failed = null
    )
    {
        values["number"] = Guid.NewGuid().ToString("N");
        Ask(NewTries);

        void Ask(int triesLeft) =>
            Client.Run(
                function,
                values,
                answer,
                error =>
                {
                    OnErrorShared(error);
                    if (triesLeft > 0 && error.Code == BackendException.Unreachable)
                        StartRoutine(AskAgain(triesLeft - 1));
                    else
                        failed?.Invoke();
                }
            );

        IEnumerator AskAgain(int triesLeft)
        {
            yield return Wait.RealSeconds(TryPause);
            Ask(triesLeft);
        }
    }

    internal static void OnErrorShared(BackendError error) =>
        Log.Warning($"API ERROR: {error.Report}");

    /// <summary>A number of a result without its fraction, 0 if it isn't there.</summary>
    internal static int Whole(JsonObject result, string name) =>
        double.TryParse(
            $"{result[name]}",
            NumberStyles.Float,
            CultureInfo.InvariantCulture,
            out double number
        )
            ? (int)number
            : 0;

    static bool IsTrue(JsonObject? result, string name) =>
        bool.TryParse($"{result?[name]}", out bool value) && value;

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
        Report(GameEventLogger.eventType.Hello, $"{hello} {MultiplayerManager.instance.myName}");
        // The garage takes them over from the save a little later.
        int vehicles = NativeManager.garageData.ownedVehicles?.Count ?? 0;
        if (MoneyManager.Instance is { } wallet)
            Report(
                GameEventLogger.eventType.Hello,
                $"Logged in with {wallet.score} pts, {wallet.mult} mult, {vehicles} vehicles"
            );
        (int width, int height) = Window.Size;
        Report(
            GameEventLogger.eventType.DeviceInfo,
            $"{Device.Model} {Device.System} B: {BuildInfoSO.Current.version}CPU:{Device.Processor} Mem:{Device.MemoryMegabytes}Scr: {width}x{height}Set: {Device.Settings}"
        );
    }

    internal static void Report(GameEventLogger.eventType type, string text) =>
        GameEventLogger.LogEvent(type, text);

    /// <summary>Asks the service for a run's gold and rare parts, as worked out in <see cref="RunBonus"/>.</summary>
    public void StartCloudCompleteMissionRew(FinishedRun run)
    {
        if (LoggedIn)
            Earn(
                "completeMissionRew",
                new() { ["run"] = run.Write(), ["premiumMult"] = CurrencyMultiplier }
            );
    }
}
