using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Crates, whose contents the service decides.</summary>
public partial class BackendLogin
{
    /// <summary>Answers what was in a crate; all of it is the player's already.</summary>
    public void StartCrateReward(Crate.Rarity rarity, Action<CrateContents> answer)
    {
        if (!LoggedIn)
            return;
        Log.Detail($"API crate start");
        Earn(
            "rewardCrate",
            new()
            {
                ["crateRarity"] = (int)rarity,
                ["isMultiplayer"] = MultiplayerManager.instance.isMultiplayer,
                ["premiumMult"] = CurrencyMultiplier,
            },
            result => OnCloudCrateComplete(rarity, result, answer)
        );
    }

    void OnCloudCrateComplete(Crate.Rarity rarity, JsonObject? result, Action<CrateContents> answer)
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
        GetCurrencies();
        answer(
            new(rarity, points, gold, parts)
            {
                Names = [.. List("ItemsResult").Select(static name => $"{name}")],
                Amounts = [.. List("ItemAmounts").Select(static n => (int?)n ?? 0)],
            }
        );

        JsonArray List(string name) => result[name] as JsonArray ?? [];

        static void Note(string text) => Report(GameEventLogger.eventType.Crate, text);
    }

    /// <summary>
    /// Has the service hand over an offer: a gift, or what was paid for. Answers what was inside, or null if there was
    /// nothing to be had; its gold and items come with the next look at the inventory.
    /// </summary>
    /// <param name="igPd">1 if a purchase in the store has paid for it.</param>
    public void StartSpecialOfferReward(
        string backendId,
        Action<CrateContents?> answer,
        int igPd = 0
    )
    {
        Log.Detail($"API specialrw");
        if (!LoggedIn)
        {
            Fail("Not logged in");
            return;
        }
        LogApi($"Starting Special Offer {backendId}");
        Client.Run(
            "rewardSpecialItem",
            new() { ["itemId"] = backendId, ["igPdt"] = igPd },
            _ =>
            {
                LogApi($"Received Special Offer {backendId}");
                answer(TakeOffer(backendId));
            },
            error => Fail(error.Message)
        );

        void Fail(string why)
        {
            Log.Detail($"API specialrw failed {why}");
            Report(
                GameEventLogger.eventType.Error,
                "Cloud special reward failed, showing error modal"
            );
            LogApi($"Failed Special Offer {why}");
            answer(null);
        }
    }

    CrateContents TakeOffer(string backendId)
    {
        if (Find(storeItems, backendId) is not { } offer)
            return new(Crate.Rarity.Common, 0, 0, 0);
        int points = offer.Currencies.GetValueOrDefault("PT");
        if (points != 0)
            StartRoutine(NativeManager.RewardWithWait(points, false));
        string[] names = [.. offer.Items.Distinct()];
        return new(
            Crate.Rarity.Common,
            points,
            offer.Currencies.GetValueOrDefault("GD"),
            offer.Currencies.GetValueOrDefault("RP")
        )
        {
            Names = names,
            Amounts = [.. names.Select(name => offer.Items.Count(id => id == name))],
        };
    }
}
