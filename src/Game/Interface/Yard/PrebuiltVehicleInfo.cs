namespace Vostrane.Game;

/// <summary>A vehicle that the dealership offers: a stock model, or a ready build.</summary>
[Serializable]
public class PrebuiltVehicleInfo
{
    /// <summary>The model of a stock vehicle.</summary>
    public int stockId;

    /// <summary>The ready build, whose name is the text's.</summary>
    public TextAsset? preset;

    // Currencies in which it can be paid: points, gold, rare parts, real money.
    public bool buyableCash = true;
    public bool buyableGold = true;
    public bool buyableRp;
    public bool buyableRM;

    /// <summary>The vehicle is marked as new, and cheaper.</summary>
    public bool isNew;

    public PrebuiltVehicleInfo(
        TextAsset preset,
        bool buyableCash,
        bool buyableGold,
        bool buyableRp,
        bool buyableRm,
        bool isNew
    )
        : this(0, buyableCash, buyableGold, buyableRp, buyableRm, isNew) => this.preset = preset;

    public PrebuiltVehicleInfo(
        int stockId,
        bool buyableCash,
        bool buyableGold,
        bool buyableRp,
        bool buyableRm,
        bool isNew
    )
    {
        this.stockId = stockId;
        (this.buyableCash, this.buyableGold) = (buyableCash, buyableGold);
        (this.buyableRp, buyableRM, this.isNew) = (buyableRp, buyableRm, isNew);
    }
}
