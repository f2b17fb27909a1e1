using System.Text.Json.Nodes;

namespace Vostrane.Backend;

/// <summary>
/// Rewards for what the player has done: gold and rare parts. Each achievement pays once, and rewards that follow each other
/// impossibly fast are refused.
/// </summary>
public sealed partial class PlayerAccount
{
    /// <summary>The most gold that any mission brings.</summary>
    const int MostForMission = 500;

    /// <summary>The most gold that a player can earn in a day. Ten hours of driving earn less.</summary>
    const int MostForDay = 2000;

    /// <summary>
    /// The time in seconds that the shortest mission takes. Rewards that follow each other much faster are refused.
    /// </summary>
    const double ShortestRun = 15;

    /// <summary>How many answers to reward requests are remembered, in case a game repeats its request.</summary>
    const int AnswersKept = 50;

    /// <summary>
    /// Gives a reward only once: a repeated request with the same number gets the first answer again. Requests without a
    /// number always give a new reward.
    /// </summary>
    JsonObject Once(JsonObject values, Func<JsonObject> give)
    {
        string number = $"{values["number"]}";
        if (data.Rewards.Find(given => given.Number == number) is { } before)
            return (JsonObject)JsonNode.Parse(before.Answer)!;
        JsonObject answer = give();
        if (number is "" or { Length: > 40 })
            return answer;
        data.Rewards.Add(new() { Number = number, Answer = answer.ToJsonString() });
        if (data.Rewards.Count > AnswersKept)
            data.Rewards.RemoveAt(0);
        Changed();
        return answer;
    }

    /// <summary>Calculates a run's rewards; the game only reports how the run went.</summary>
    /// <param name="factor">Multiplies gold and rare parts: 1 or 2.</param>
    JsonObject RewardMission(FinishedRun run, int factor)
    {
        RunBonus bonus = RunBonus.For(run);
        int gold = factor * (bonus.Gold + bonus.DamageBonus);
        if (factor is < 1 or > 2 || run.Kills < 0 || gold > MostForMission)
            throw new BackendException($"No mission brings {gold} gold: {run}");
        CheckPace(Math.Max(run.Seconds, ShortestRun), gold);
        Earn("GD", gold);
        Earn("RP", factor * bonus.RareParts);
        return new() { ["Reward"] = gold };
    }

    /// <summary>
    /// Gives the player gold for ten votes in the weekly vehicle show. The account doesn't know whether he has cast them;
    /// only the limits on how fast and how much he can earn prevent misuse.
    /// </summary>
    JsonObject RewardRatings()
    {
        const int gold = 30;
        CheckPace(ShortestRun, gold);
        Earn("GD", gold);
        return new() { ["Reward"] = gold };
    }

    /// <summary>Refuses rewards that no player can have earned since the last one, or in one day. Only servers check this.</summary>
    /// <param name="seconds">The shortest time in which this reward can be earned.</param>
    void CheckPace(double seconds, int gold)
    {
        if (!host.ChecksPace)
            return;
        if (data.LastReward.AddSeconds(0.9 * seconds) > Now)
            throw new BackendException("Nobody is that quick");
        int today = data.EarnedToday.Day == Today ? data.EarnedToday.Value : 0;
        if (today + gold > MostForDay)
            throw new BackendException("That was all the gold for today");
        data.LastReward = Now;
        data.EarnedToday = new() { Value = today + gold, Day = Today };
    }

    /// <summary>
    /// Counts a crate that the player opens, and returns the fraction of its money that he gets. The first crates of a day
    /// pay everything, and each further one a tenth less, down to a tenth. So missions stay the best way to earn money.
    /// </summary>
    float ShareOfNextCrate()
    {
        const int whole = 8;
        AccountData.Figure? before = data.Statistics.GetValueOrDefault(CratesOpened);
        int opened = before?.Day == Today ? before.Value : 0;
        data.Statistics[CratesOpened] = new() { Value = opened + 1, Day = Today };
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
        CheckPace(0, gold);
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
}
