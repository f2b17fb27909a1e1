using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>What the service does on its own authority, called by name with named values.</summary>
public sealed partial class PlayerAccount
{
    /// <summary>The most gold that any mission brings.</summary>
    const int MostForMission = 500;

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
            "completeMissionRew" => RewardMission(
                FinishedRun.Read(values["run"]),
                Whole(values, "premiumMult")
            ),
            "rewardCrate" => OpenCrate(
                Whole(values, "crateRarity"),
                $"{values["isMultiplayer"]}" == "true",
                Whole(values, "premiumMult")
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
    /// Everything that was waiting for the player, under a number. A game that died before it could save the gifts doesn't
    /// know their number yet, and gets them again.
    /// </summary>
    /// <param name="had">The number that the game saved last.</param>
    JsonObject TakeQueue(int had)
    {
        if (had == data.GiftNumber && data.Queue.Count > 0)
        {
            (data.Given, data.Queue) = (data.Queue, []);
            data.GiftNumber++;
            Changed();
        }
        else if (had == data.GiftNumber)
            return [];
        JsonObject gifts = new() { ["Number"] = data.GiftNumber };
        foreach (var (name, value) in data.Given)
            gifts[name] = value;
        return gifts;
    }

    /// <summary>Works out what a run brings; who drove it only says how it went.</summary>
    JsonObject RewardMission(FinishedRun run, int factor)
    {
        RunBonus bonus = RunBonus.For(run);
        int gold = factor * (bonus.Gold + bonus.DamageBonus);
        if (factor is < 1 or > 2 || run.Kills < 0 || gold > MostForMission)
            throw new BackendException($"No mission brings {gold} gold: {run}");
        Earn("GD", gold);
        Earn("RP", factor * bonus.RareParts);
        return new() { ["Reward"] = gold };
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

    /// <summary>
    /// What a crate's money counts: all of it for a day's first crates, then a tenth less for each, down to a tenth. Who
    /// wants to earn has to drive missions.
    /// </summary>
    float ShareOfNextCrate()
    {
        const int whole = 8;
        AccountData.Figure? before = data.Statistics.GetValueOrDefault("CratesOpened");
        int opened = before?.Day == Today ? before.Value : 0;
        data.Statistics["CratesOpened"] = new() { Value = opened + 1, Day = Today };
        return Math.Clamp(1 - 0.1f * (opened + 1 - whole), 0.1f, 1);
    }

    JsonObject OpenCrate(int rarity, bool isInRoom, int factor)
    {
        if ((uint)rarity >= (uint)Rules.Crates.Count || factor is < 1 or > 2)
            throw new BackendException($"There is no crate of rarity {rarity} times {factor}");
        ServiceRules.Crate crate = Rules.Crates[rarity];
        float share = ShareOfNextCrate();
        int gold = factor * (int)MathF.Round(share * Draw(crate.Gold));
        int parts = factor * (int)MathF.Round(share * Draw(crate.Parts));
        Earn("GD", gold);
        Earn("RP", parts);
        JsonArray names = [];
        JsonArray amounts = [];
        List<KeyValuePair<string, int>> finds = [.. Rules.Finds];
        for (int i = Draw(crate.Kinds); i > 0 && finds.Count > 0; i--)
        {
            int at = host.Draw(0, finds.Count);
            (string name, int most) = finds[at];
            finds.RemoveAt(at);
            int amount = Draw((1, most));
            for (int piece = 0; piece < amount; piece++)
                Give(Rules.Find("1", name)!);
            names.Add(name);
            amounts.Add(amount);
        }
        return new()
        {
            ["MultiplayerReward"] = isInRoom,
            ["Reward"] = (int)(share * Draw(crate.Points)),
            ["GoldReward"] = gold,
            ["RarePartsReward"] = parts,
            ["ItemsResult"] = names,
            ["ItemAmounts"] = amounts,
        };
    }

    int Draw((int Least, int Most) range) => host.Draw(range.Least, range.Most + 1);

    /// <summary>Hands over a gift, once. What is sold has to be bought.</summary>
    JsonObject Claim(string catalog, string id)
    {
        if (Rules.Find(catalog, id) is not { IsGift: true } gift)
            throw new BackendException($"{id} isn't given away");
        if (Has(gift))
            throw new BackendException($"The player has had {id}");
        Give(gift);
        return [];
    }
}
