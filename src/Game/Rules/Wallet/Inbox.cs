using System.Globalization;
using System.Text.Json.Nodes;

namespace Vostrane.Game;

/// <summary>Collects what waits for the player at the service: money, vehicles and messages.</summary>
/// <param name="read">Called with the text of each message.</param>
public sealed class Inbox(BackendLogin account, Action<string> read)
{
    /// <summary>True while a request for waiting gifts is running.</summary>
    bool gettingCloudMod;

    /// <summary>Requests the waiting gifts and messages; does nothing while a request is running.</summary>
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

    /// <summary>
    /// Adds the received gifts to the save. The serial number of the delivery is stored together with them, so that no gift
    /// is lost or added twice.
    /// </summary>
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
            // Stores the income bonus (in hundredths) as a gift, because the income multiplier is calculated anew from
            // purchases and gifts.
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

    /// <summary>Adds a gift vehicle to the garage, given by its model's number. A model that doesn't exist is ignored.</summary>
    static void TakeVehicle(string name)
    {
        if (!int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out int model))
            return;
        VehiclePreset build = new(model);
        if (Resources.FileOf(VehicleFactory.PathOf(build), ".glb") == null)
            return;
        build.HandleNewParts();
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.GetQdMod,
            $"Adding vehicle {build.vehicleName}"
        );
        GarageManager.Instance.AddCustomVehicleToGarageWithWait(build);
    }

    /// <summary>
    /// Shows a message from the account service. It is either plain text, or the word "GetText" and the id of a text. If that
    /// text is about the truck show, values for its placeholders can follow, each after a "|".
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
