using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>
/// Runs functions that the game requests by name, with named arguments, such as the rewards for a run. The service decides
/// their result.
/// </summary>
public sealed partial class PlayerAccount
{
    public async Task<JsonObject?> Run(string function, JsonObject? values = null)
    {
        values ??= [];
        return function switch
        {
            "helloWorld" => new() { ["messageValue"] = data.Id },
            "getQueuedModifications" => TakeQueue(
                values.ContainsKey("had") ? Whole(values, "had") : data.GiftNumber
            ),
            "GetServerTime" => new() { ["Time"] = Now.ToString("o") },
            "completeMissionRew" => Once(
                values,
                () => RewardMission(FinishedRun.Read(values["run"]), Whole(values, "premiumMult"))
            ),
            "dragRun" => await Enter(DragRun.Read(values["run"])),
            "rewardRatings" => Once(values, RewardRatings),
            "rewardCrate" => Once(
                values,
                () =>
                    OpenCrate(
                        Whole(values, "crateRarity"),
                        $"{values["isMultiplayer"]}" == "true",
                        Whole(values, "premiumMult")
                    )
            ),
            "rewardSpecialItem" => Claim("1", $"{values["itemId"]}"),
            "rewardSpecialMissionEnd" => Claim("MissionItems", $"{values["itemId"]}"),
            "checkBans" => CheckBans(),
            "spendArbitraryVc" => await Spend(
                Whole(values, "tg"),
                Whole(values, "tr"),
                $"{values["order"]}"
            ),
            _ => throw new BackendException($"There is no function {function}"),
        };
    }

    static int Whole(JsonObject values, string name) =>
        values[name] is JsonValue value && value.TryGetValue(out int number)
            ? number
            : throw new BackendException($"{name} must be a whole number");

    /// <summary>
    /// Hands out the waiting gifts as a numbered delivery. The same delivery is returned again until the game confirms that
    /// it has saved it.
    /// </summary>
    /// <param name="had">The number of the last delivery that the game has saved.</param>
    JsonObject TakeQueue(int had)
    {
        if (had == data.GiftNumber && data.Queue.Count > 0)
        {
            data.Deliver();
            Changed();
        }
        else if (had == data.GiftNumber)
            return [];
        JsonObject gifts = new() { ["Number"] = data.GiftNumber };
        foreach (var (name, value) in data.Given)
            gifts[name] = value;
        return gifts;
    }

    async Task<JsonObject?> Spend(int gold, int parts, string order)
    {
        (bool lacksGold, bool lacksParts) = (Balance("GD") < gold, Balance("RP") < parts);
        bool paid = await PayOnce(order, () => TrySpend(gold, parts));
        return new()
        {
            ["NotEnoughGold"] = !paid && lacksGold,
            ["NotEnoughRp"] = !paid && lacksParts,
            ["OperationSuccessful"] = paid,
        };
    }

    /// <summary>Gives the player a free item, once. Items with a price must be bought.</summary>
    JsonObject Claim(string catalog, string id)
    {
        if (Rules.Find(catalog, id) is not { IsGift: true } gift)
            throw new BackendException($"{id} isn't given away");
        if (gift.Needs != "" && !data.Items.Exists(held => held.Item == gift.Needs))
            throw new BackendException($"{id} comes with {gift.Needs} only");
        if (Has(gift))
            throw new BackendException($"The player has had {id}");
        Give(gift);
        return [];
    }
}
