using System.Collections;
using System.Text.Json.Nodes;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Requests rewards from the service, which decides on the amounts of gold, rare parts and crate contents.</summary>
/// <param name="host">Component that runs the waits between repeated requests.</param>
public sealed class AccountRewards(BackendClient client, AccountShop shop, Component host)
{
    /// <summary>
    /// Factor on all gold and rare parts that the player gets for missions and crates. With 2, the gold of a race was worth
    /// nearly four times its points, and nobody upgraded for points any more.
    /// </summary>
    public const int CurrencyMultiplier = 1;

    /// <summary>NewTries: how often a failed request for a reward is repeated. TryPause: seconds between two tries.</summary>
    const int NewTries = 10;
    const float TryPause = 6;

    /// <summary>
    /// Requests a reward from the service. The request has a unique number, so that it can be repeated until an answer comes
    /// and still count only once.
    /// </summary>
    /// <param name="failed">Called after the last try has failed.</param>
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
            client.Run(
                function,
                values,
                answer,
                error =>
                {
                    BackendClient.OnErrorShared(error);
                    if (triesLeft > 0 && error.Code == BackendException.Unreachable)
                        host.StartRoutine(AskAgain(triesLeft - 1));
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

    /// <summary>
    /// Asks the service for the gold and rare parts that a finished mission brings, as calculated by <see cref="RunBonus"/>.
    /// </summary>
    public void StartCloudCompleteMissionRew(FinishedRun run)
    {
        if (client.IsLoggedIn)
            Earn(
                "completeMissionRew",
                new() { ["run"] = run.Write(), ["premiumMult"] = CurrencyMultiplier }
            );
    }

    /// <summary>Sends a run over a drag strip to the account service, which enters it in the leaderboards.</summary>
    internal void Enter(DragRun run)
    {
        if (client.IsLoggedIn)
            Earn("dragRun", new() { ["run"] = run.Write() });
    }

    /// <summary>Requests the gold that the player gets for rating ten vehicles in the truck show.</summary>
    internal void RewardRatings() => Earn("rewardRatings", [], _ => shop.GetCurrencies());

    /// <summary>Opens a crate at the service and reports its contents, which the player then owns already.</summary>
    public void StartCrateReward(Crate.Rarity rarity, Action<CrateContents> answer)
    {
        if (!client.IsLoggedIn)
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
        bool inRoom = ServiceAnswer.IsTrue(result, "MultiplayerReward");
        int points = ServiceAnswer.Whole(result, "Reward");
        if (points != 0)
        {
            MoneyManager.Instance.Living()?.EarnMoney(points);
            Note($"{points}Pts mpr {inRoom}");
        }
        int gold = ServiceAnswer.Whole(result, "GoldReward");
        Note($"{gold}Gold mpr {inRoom}");
        int parts = ServiceAnswer.Whole(result, "RarePartsReward");
        Note($"{parts}rp mpr {inRoom}");
        shop.GetCurrencies();
        answer(
            new(rarity, points, gold, parts)
            {
                Names = [.. List("ItemsResult").Select(static name => $"{name}")],
                Amounts = [.. List("ItemAmounts").Select(static n => (int?)n ?? 0)],
            }
        );

        JsonArray List(string name) => result[name] as JsonArray ?? [];

        static void Note(string text) =>
            GameEventLogger.LogEvent(GameEventLogger.eventType.Crate, text);
    }

    /// <summary>
    /// Requests the contents of a special offer: a gift or a paid purchase. Reports the contents, or null if there were none.
    /// Their gold and items arrive with the next update of the inventory.
    /// </summary>
    public void StartSpecialOfferReward(string backendId, Action<CrateContents?> answer)
    {
        Log.Detail($"API specialrw");
        if (!client.IsLoggedIn)
        {
            Fail("Not logged in");
            return;
        }
        GameEventLogger.LogApi($"Starting Special Offer {backendId}");
        client.Run(
            "rewardSpecialItem",
            new() { ["itemId"] = backendId },
            _ =>
            {
                GameEventLogger.LogApi($"Received Special Offer {backendId}");
                answer(TakeOffer(backendId));
            },
            error => Fail(error.Message)
        );

        void Fail(string why)
        {
            Log.Detail($"API specialrw failed {why}");
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.Error,
                "Cloud special reward failed, showing error modal"
            );
            GameEventLogger.LogApi($"Failed Special Offer {why}");
            answer(null);
        }
    }

    CrateContents TakeOffer(string backendId)
    {
        if (shop.Find(backendId) is not { } offer)
            return new(Crate.Rarity.Common, 0, 0, 0);
        int points = offer.Currencies.GetValueOrDefault("PT");
        if (points != 0)
            host.StartRoutine(NativeManager.RewardWithWait(points, false));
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

    /// <summary>
    /// Tells the account service that the player has finished a series of special missions, or bought the series' vehicle.
    /// </summary>
    public void StartSpecialMissionComplete(string id)
    {
        if (!client.IsLoggedIn)
            return;
        GameEventLogger.LogApi($"Starting Special Mission Complete {id}");
        client.Run(
            "rewardSpecialMissionEnd",
            new() { ["itemId"] = id },
            static result => Log.Detail($"{result}"),
            static error => GameEventLogger.LogApi($"Failed special mission {error.Message}")
        );
    }
}
