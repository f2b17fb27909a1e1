using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vostrane.Game;

/// <summary>
/// An order: the goods and their price. A payment by the account is kept in the save from before it is charged until the goods
/// are handed over.
/// </summary>
public sealed record Order(Goods Goods, Currency Currency, int Price)
{
    VehiclePreset? build;
    int place = -1;

    /// <summary>The order's number. The account charges each number only once, however often it is asked.</summary>
    public string Number { get; init; } = Guid.NewGuid().ToString("N");

    /// <summary>Points that are due beside gold.</summary>
    public int ExtraPoints { get; init; }

    /// <summary>The name of the goods in reports.</summary>
    [JsonIgnore]
    public (string Type, string Id) Report { get; init; } = ("", "");

    /// <summary>The vehicle that the goods are for, if they are for one: that which is selected when they are ordered.</summary>
    [JsonIgnore]
    public VehiclePreset? Build => build ??= Owned.ElementAtOrDefault(place);

    /// <summary>The vehicle's index in the garage, which may change while the order is open.</summary>
    public int Place
    {
        get => build == null ? place : Owned.IndexOf(build);
        init => place = value;
    }

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles ?? [];

    /// <summary>An order for the selected vehicle.</summary>
    public static Order ForSelected(Goods goods, Currency currency, int price) =>
        new(goods, currency, price) { Place = GarageManager.Instance.activeGarageId };

    internal int Points => Currency == Currency.Points ? Price : ExtraPoints;

    /// <summary>The whole price in points.</summary>
    internal int Worth => MoneyManager.InPoints(Price, Currency) + ExtraPoints;

    /// <summary>An empty list, as nearly every save holds. The serializer would take a tenth of a second to start.</summary>
    static ReadOnlySpan<byte> None => "[]"u8;

    internal static byte[] Write(List<Order> orders) =>
        orders.Count == 0
            ? None.ToArray()
            : JsonSerializer.SerializeToUtf8Bytes(orders, BuildJson.Options);

    /// <summary>Orders as they were written; anything else is an <see cref="InvalidDataException"/>.</summary>
    internal static List<Order> ReadAll(byte[] text)
    {
        if (text.AsSpan().SequenceEqual(None))
            return [];
        try
        {
            return JsonSerializer.Deserialize<List<Order>>(text, BuildJson.Options) ?? [];
        }
        catch (Exception e) when (e is JsonException or NotSupportedException)
        {
            throw new InvalidDataException(e.Message, e);
        }
    }
}
