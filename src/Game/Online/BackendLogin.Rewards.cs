using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>Crates, whose contents the service decides.</summary>
public partial class BackendLogin
{
    /// <summary>The rarity of the crate that was opened last.</summary>
    public Crate.Rarity tempRarity;

    public void StartCrateReward(Crate.Rarity rarity)
    {
        tempRarity = rarity;
        if (!LoggedIn)
            return;
        Log.Detail($"API crate start");
        Run(
            "rewardCrate",
            new()
            {
                ["crateRarity"] = (int)rarity,
                ["isMultiplayer"] = MultiplayerManager.instance.isMultiplayer,
                ["premiumMult"] = CurrencyMultiplier,
            },
            OnCloudCrateComplete,
            static error => Log.Warning($"API crate error: {error.Message}")
        );
    }

    void OnCloudCrateComplete(JsonObject? result)
    {
        if (result == null)
            return;
        bool inRoom = IsTrue(result, "MultiplayerReward");
        int points = Whole(result, "Reward");
        if (points != 0)
        {
            MoneyManager.Instance.Living()?.EarnMoney(points);
            Note($"{points}Pts mpr {inRoom}");
        }
        int gold = Whole(result, "GoldReward");
        Note($"{gold}Gold mpr {inRoom}");
        int parts = Whole(result, "RarePartsReward");
        Note($"{parts}rp mpr {inRoom}");
        string[] names = [.. List("ItemsResult").Select(static name => $"{name}")];
        int[] amounts = [.. List("ItemAmounts").Select(static n => (int?)n ?? 0)];
        GetCurrencies();
        UIManager.GetInstance()?.ShowCrateReward(tempRarity, points, gold, parts, names, amounts);
        PlayCash();
        UIManager.GetInstance()?.controlUIManager.Living()?.RefreshAvailableControls();

        JsonArray List(string name) => result[name] as JsonArray ?? [];

        static void Note(string text) => Report(GameEventLogger.eventType.Crate, text);
    }
}
