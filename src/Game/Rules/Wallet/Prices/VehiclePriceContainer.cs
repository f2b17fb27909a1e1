namespace Vostrane.Game;

/// <summary>The price table: an entry for each vehicle model, at the model's id.</summary>
[Serializable]
public class VehiclePriceContainer
{
    public VehiclePrices[]? priceArray;
}
