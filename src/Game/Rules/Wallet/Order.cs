using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vostrane.Game;

/// <summary>
/// An order: goods and their price. If the account pays, the order stays in the save from before the payment until the goods
/// are handed over.
/// </summary>
public sealed record Order(Goods Goods, Currency Currency, int Price)
{
    VehiclePreset? build;
    int place = -1;

    /// <summary>The order's number. The account charges each number only once, however often it is asked.</summary>
    public string Number { get; init; } = Guid.NewGuid().ToString("N");

    /// <summary>Points to be paid in addition to gold.</summary>
    public int ExtraPoints { get; init; }

    /// <summary>The goods' type and id for the analytics.</summary>
    [JsonIgnore]
    public (string Type, string Id) Report { get; init; } = ("", "");

    /// <summary>The prices of the goods in all currencies; null if they have only the one in the order.</summary>
    [JsonIgnore]
    internal Offer? Offer { get; init; }

    /// <summary>The vehicle that the goods are for, which was selected when they were ordered; null if there is none.</summary>
    [JsonIgnore]
    public VehiclePreset? Build => build ??= Owned.ElementAtOrDefault(place);

    /// <summary>The vehicle's index in the garage, which may change while the order is open.</summary>
    public int Place
    {
        get => build == null ? place : Owned.IndexOf(build);
        init => place = value;
    }

    static List<VehiclePreset> Owned => GarageManager.Instance.garageData.ownedVehicles ?? [];

    /// <summary>Creates an order for goods that are added to the selected vehicle, such as a part or an upgrade.</summary>
    public static Order ForSelected(Goods goods, Currency currency, int price) =>
        new(goods, currency, price) { Place = GarageManager.Instance.activeGarageId };

    internal int Points => Currency == Currency.Points ? Price : ExtraPoints;

    /// <summary>
    /// The part of the price that can be paid in points, even if the player has chosen gold for it, and the part that is asked
    /// in gold.
    /// </summary>
    internal (int Points, int Gold) Parts =>
        Currency == Currency.Points ? (Price, 0)
        : Offer is { IsForPoints: true } both ? (both.PriceIn(Currency.Points), 0)
        : (ExtraPoints, Price);

    /// <summary>
    /// Returns the order as the player can pay it. If he has too little of the currency that he chose, he pays with points and
    /// gold together. Null if they don't suffice either.
    /// </summary>
    internal Order? Payable()
    {
        MoneyManager wallet = MoneyManager.Instance!;
        if (wallet.score >= Points && wallet.Balance(Currency) >= Price)
            return this;
        if (Currency == Currency.RareParts)
            return null;
        (int points, int gold) = Parts;
        Payment payment = Payment.For(points, Offer?.PriceIn(Currency.Gold) ?? 0);
        payment = payment with { Gold = payment.Gold + gold };
        if (!payment.IsPossible)
            return null;
        return payment.Gold == 0
            ? this with
            {
                Currency = Currency.Points,
                Price = payment.Points,
                ExtraPoints = 0,
            }
            : this with
            {
                Currency = Currency.Gold,
                Price = payment.Gold,
                ExtraPoints = payment.Points,
            };
    }

    /// <summary>What the whole order costs, converted to points.</summary>
    internal int Worth => MoneyManager.InPoints(Price, Currency) + ExtraPoints;

    /// <summary>
    /// An empty list in JSON, as nearly every save has it. Writing it directly saves starting the serializer, which takes a
    /// tenth of a second.
    /// </summary>
    static ReadOnlySpan<byte> None => "[]"u8;

    internal static byte[] Write(List<Order> orders) =>
        orders.Count == 0
            ? None.ToArray()
            : JsonSerializer.SerializeToUtf8Bytes(orders, BuildJson.Options);

    /// <summary>Reads stored orders; throws an <see cref="InvalidDataException"/> if the data is damaged.</summary>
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
