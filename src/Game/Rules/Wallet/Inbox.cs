using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>Letters that wait at the service for the player's next visit: money, vehicles and messages.</summary>
/// <param name="read">Is handed the letters.</param>
public sealed class Inbox(BackendLogin account, Action<string> read)
{
    /// <summary>A check for gifts is under way.</summary>
    bool gettingCloudMod;

    /// <summary>Fetches the waiting letters, one call at a time.</summary>
    public void StartCloudGetQueuedModifications()
    {
        if (!account.LoggedIn || gettingCloudMod)
            return;
        gettingCloudMod = true;
        Log.Detail($"API helloWorld");
        account.Rewards.Earn(
            "getQueuedModifications",
            new()
            {
                ["inputValue"] = "YOUR NAME",
                ["had"] = AuxCell.GiftNumber.Of(NativeManager.playerData3),
            },
            OnCloudGetQueuedModifications,
            () => gettingCloudMod = false
        );
        account.PlayerFigures.ReportRiches();
    }

    void OnCloudGetQueuedModifications(JsonObject? result)
    {
        gettingCloudMod = false;
        if (result is { Count: > 0 })
            NativeManager.SaveTogether(() => TakeGifts(result));
    }

    /// <summary>Gifts and their number come into one save, so that none is lost and none comes twice.</summary>
    void TakeGifts(JsonObject result)
    {
        AuxCell.GiftNumber.Of(NativeManager.playerData3) = ServiceAnswer.Whole(result, "Number");
        if (ServiceAnswer.Whole(result, "QueuedPoints") is not 0 and int points)
        {
            account.StartRoutine(NativeManager.RewardWithWait(points, true));
            Note($"{points}Pts");
        }
        if (ServiceAnswer.Whole(result, "QueuedMultiplier") is not 0 and int hundredths)
        {
            // The given multiplier is kept apart, or the next look at what was bought would take it away again.
            AuxCell.GivenMultiplier.Of(NativeManager.playerData3) += hundredths;
            MoneyManager.Instance.Living()?.AddIncomeMultiplier(hundredths);
            Note($"{hundredths}%M");
        }
        if (Text("QueuedVehicle") is { Length: > 0 } vehicle)
        {
            Note($"{vehicle} veh");
            TakeVehicle(vehicle);
        }
        if (Text("QueuedUGC") is { Length: > 0 } entry)
        {
            Note($"{entry} ugc");
            TruckShow.TakeGift(entry);
        }
        if (
            Text("ForcedNickname") is { Length: > 0 } name
            && DateTime.TryParse(
                Text("ForcedNicknameLiftDateTime"),
                CultureInfo.InvariantCulture,
                DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal,
                out DateTime lift
            )
            && lift > DateTime.UtcNow
        )
            MultiplayerManager.instance.Naming.ForceName(name, lift);
        if (Text("QueuedMessage") is { Length: > 0 } message)
        {
            Note($"{message} msg");
            TakeMessage(message);
        }

        string Text(string name) => $"{result[name]}";

        static void Note(string text) =>
            GameEventLogger.LogEvent(GameEventLogger.eventType.GetQdMod, text);
    }

    /// <summary>Takes a gift vehicle, named by its model's number. One that doesn't exist is dropped.</summary>
    static void TakeVehicle(string name)
    {
        if (!int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out int model))
            return;
        VehiclePreset build = new(model);
        if (Resources.FileOf(VehicleFactory.PathOf(build), ".glb") == null)
            return;
        BuildMigration.HandleNewParts(build);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.GetQdMod,
            $"Adding vehicle {build.vehicleName}"
        );
        GarageManager.Instance.AddCustomVehicleToGarageWithWait(build);
    }

    /// <summary>
    /// Takes a message: a text, or a text id marked with "GetText", which about the car show can be followed by "|" and
    /// what its gaps hold.
    /// </summary>
    void TakeMessage(string message)
    {
        string[] pieces = message.Split('|');
        string first = pieces[0]
            .Replace("<GEAR>", CurrencySprites.points)
            .Replace("<CASH>", CurrencySprites.points)
            .Replace("<GOLD>", CurrencySprites.gold)
            .Replace("<RAREPART>", CurrencySprites.rareParts);
        if (!first.Contains("GetText"))
            read(first);
        else if (first.Replace("GetText", "") is var id && pieces.Length == 1)
            read(TextManager.GetText(id));
        else if (pieces.Length <= 3 && id.Contains("TruckShow"))
            read(Labels.T(id, [.. pieces[1..]]));
    }
}
