using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Crates, whose contents the service decides.</summary>
public partial class BackendLogin
{
    /// <summary>The rarity of the crate that was opened last.</summary>
    Crate.Rarity tempRarity;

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

    /// <summary>
    /// Has the service hand over an offer: a gift, or what was paid for. Its gold and items come with the next look at the
    /// inventory.
    /// </summary>
    /// <param name="showReward">Shows what was inside.</param>
    /// <param name="igPd">1 if a purchase in the store has paid for it.</param>
    public void StartSpecialOfferReward(
        string backendId,
        bool showReward,
        Action? onComplete = null,
        int igPd = 0
    )
    {
        Log.Detail($"API specialrw");
        if (!LoggedIn)
        {
            FailSpecialOffer("Not logged in");
            return;
        }
        UIManager.BlockScreen();
        LogApi($"Starting Special Offer {backendId}");
        Run(
            "rewardSpecialItem",
            new() { ["itemId"] = backendId, ["igPdt"] = igPd },
            _ =>
            {
                UIManager.UnblockScreen();
                LogApi($"Received Special Offer {backendId}");
                TakeOffer(backendId, showReward);
                onComplete?.Invoke();
            },
            static error => FailSpecialOffer(error.Message)
        );
    }

    void TakeOffer(string backendId, bool showReward)
    {
        CatalogItem? offer = Find(storeItems, backendId);
        int points = offer?.Currencies.GetValueOrDefault("PT") ?? 0;
        if (points != 0)
            StartRoutine(NativeManager.RewardWithWait(points, false));
        UIManager.GetInstance()?.RefreshPointsBalance();
        UIManager.GetInstance()?.controlUIManager.Living()?.RefreshAvailableControls();
        if (!showReward || offer == null)
            return;
        string[] names = [.. offer.Items.Distinct()];
        int[] amounts = [.. names.Select(name => offer.Items.Count(id => id == name))];
        int gold = offer.Currencies.GetValueOrDefault("GD");
        int parts = offer.Currencies.GetValueOrDefault("RP");
        UIManager
            .GetInstance()
            ?.ShowCrateReward(Crate.Rarity.Common, points, gold, parts, names, amounts);
        PlayCash();
    }

    static void FailSpecialOffer(string why)
    {
        Log.Detail($"API specialrw failed {why}");
        UIManager.UnblockScreen();
        Report(GameEventLogger.eventType.Error, "Cloud special reward failed, showing error modal");
        UIManager.ShowSmallInfoModalWithGetTextS("specialOfferError", null);
        UIManager.GetInstance()?.RefreshPointsBalance();
        LogApi($"Failed Special Offer {why}");
    }

    static void PlayCash() => UIManager.GetInstance()?.UISM.Living()?.PlayKaching();
}
