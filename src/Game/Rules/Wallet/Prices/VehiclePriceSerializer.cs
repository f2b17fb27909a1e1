using System.Globalization;
using System.Text.Json;

namespace Vostrane.Game;

/// <summary>
/// Prices of vehicles, upgrades and parts in points. The table comes with the game; the account may hand over a newer one.
/// </summary>
public partial class VehiclePriceSerializer : Component
{
    static VehiclePriceSerializer? instance;

    public static VehiclePriceSerializer Instance => instance!;

    VehiclePriceContainer? table;

    /// <summary>The price table. It is loaded when first needed, which keeps the start fast.</summary>
    public VehiclePriceContainer VehiclePriceContainer
    {
        get
        {
            if (table is null)
                DeserializeDefaultPrices();
            return table ??= new();
        }
        private set => table = value;
    }

    TextAsset? DefaultPricesJson;

    VehiclePrices[]? Prices => VehiclePriceContainer.priceArray;

    protected override void OnCreated()
    {
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Object.SurviveSceneLoads();
        TitleData.TitleDataTold += ReadTitleData;
    }

    protected override void OnDestroyed() => TitleData.TitleDataTold -= ReadTitleData;

    void DeserializeDefaultPrices()
    {
        DefaultPricesJson ??= Resources.Load<TextAsset>("Vehicles/VehiclePrices");
        if (DefaultPricesJson is { } text)
            DeserializeFromJson(text.Text);
    }

    /// <summary>
    /// Replaces the whole price table. Throws a <see cref="JsonException"/> and changes nothing if the text is invalid or
    /// lacks a model, which would then be free.
    /// </summary>
    public void DeserializeFromJson(string jsonInput)
    {
        VehiclePriceContainer? read = JsonSerializer.Deserialize(
            jsonInput,
            PriceJson.Default.VehiclePriceContainer
        );
        int models = DefaultAttachmentData.names.Length;
        if (read?.priceArray is not { } prices || prices.Length < models || prices.Contains(null))
            throw new JsonException($"The price table needs {models} models.");
        VehiclePriceContainer = read;
    }

    /// <summary>Uses the price table from the account service's title data, if there is one.</summary>
    internal void ReadTitleData(IReadOnlyDictionary<string, string> titleData)
    {
        bool dev = DevelopmentKeys.Allowed;
        if (!titleData.TryGetValue(dev ? "VehiclePricesDev" : "VehiclePrices", out string? text))
        {
            if (dev)
                Log.Info("API Got no DEV vehicle prices");
            return;
        }
        try
        {
            DeserializeFromJson(text);
            Log.Info(dev ? "API Got DEV vehicle prices" : "API Got vehicle prices");
        }
        catch (JsonException e)
        {
            Log.Warning($"The delivered prices can't be read: {e.Message}");
        }
    }

    public int GetVehiclePrice(int vehicleIndex, int variant)
    {
        if (Prices?.ElementAtOrDefault(vehicleIndex) is not { } prices)
            return 0;
        return variant > 0 && variant < prices.variantPrices?.Length
            ? prices.variantPrices[variant]
            : prices.vehiclePrice;
    }

    /// <summary>Price of one level of the engine (type 0), suspension (1), wheels (2) or winch (3).</summary>
    public int GetUpgradePrice(int vehicleIndex, int type, int level)
    {
        if (type is < 0 or > 3)
            return 0;
        if (
            Prices?.ElementAtOrDefault(vehicleIndex) is { } prices
            && UpgradePrices(prices, type) is { } steps
            && (uint)level < (uint)steps.Length
        )
            return steps[level];
        Log.Error(
            $"Exception returning upgrade price, requested for {vehicleIndex}{type}{level}, vpc = {VehiclePriceContainer}, vpc.pricearray = {Prices}"
        );
        return 0;
    }

    /// <summary>The highest level of the engine (0), suspension (1), wheels (2) or winch (3).</summary>
    public int HighestLevel(int vehicleIndex, int type) =>
        Prices?.ElementAtOrDefault(vehicleIndex) is { } prices
        && UpgradePrices(prices, type) is { Length: > 0 } steps
            ? steps.Length - 1
            : 0;

    static int[]? UpgradePrices(VehiclePrices prices, int type) =>
        type switch
        {
            0 => prices.engineUpgradePrices,
            1 => prices.suspensionUpgradePrices,
            2 => prices.wheelsUpgradePrices,
            _ => prices.winchUpgradePrices,
        };

    public static string KeyOf(string category, int variant) =>
        variant == 0 ? category : variant.ToString(CultureInfo.InvariantCulture) + category;

    /// <summary>
    /// Returns a part's price. If the price table lacks it, it is read from the vehicle in the scene, and added to
    /// <c>additionalPrice</c> in the vehicle's saved data if <c>addToAdditional</c> is true. Without such a vehicle the
    /// result is -1.
    /// </summary>
    public int GetAttachmentPrice(
        int vehicleIndex,
        int category,
        int attachmentIndex,
        int vehicleVariant,
        VehicleInfo? vehicleInfo,
        bool addToAdditional
    )
    {
        if (Prices is not { } all)
            return 0;
        if ((uint)vehicleIndex < (uint)all.Length)
        {
            string key = KeyOf(
                ((DefaultAttachmentData.AttachmentCategories)category).ToString(),
                vehicleVariant
            );
            if (
                all[vehicleIndex].attachmentPrices?.dict.Find(list => list.key == key)
                is not { } list
            )
                return 0;
            if ((uint)attachmentIndex < (uint)list.dict.Count)
                return list.dict[attachmentIndex].value;
        }
        else
            Log.Error("attachment price not found");
        if (vehicleInfo == null || vehicleInfo!.attachmentManager == null)
            return -1;
        Log.Detail($"attachment price using built in instead");
        int price =
            vehicleInfo
                .attachmentManager!.QuickGetAttInfo(category, attachmentIndex)
                ?.attachmentPrice
            ?? 0;
        if (addToAdditional && vehicleInfo.vehiclePreset is { } build)
            build.additionalPrice += price;
        return price;
    }
}
