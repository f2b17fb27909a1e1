namespace Vostrane.Game;

/// <summary>A vehicle for sale at the dealership: a stock model or a ready-built vehicle.</summary>
[Serializable]
public class PrebuiltVehicleInfo
{
    /// <summary>Model number of a stock vehicle. Ready-built vehicles don't use it.</summary>
    public int stockId;

    /// <summary>The file with a ready-built vehicle; the file's name identifies it. Null for stock vehicles.</summary>
    public TextAsset? preset;

    // Whether the vehicle can be bought for points. The next two values say the same for gold and for rare parts.
    public bool buyableCash { get; private set; } = true;
    public bool buyableGold { get; private set; } = true;
    public bool buyableRp;

    /// <summary>Whether the vehicle is marked as new, and therefore takes part in sales.</summary>
    public bool isNew;

    /// <summary>Sets whether the vehicle can be bought for points and for gold.</summary>
    public void Offer(bool isOpen) => buyableCash = buyableGold = isOpen;

    public PrebuiltVehicleInfo(
        TextAsset preset,
        bool buyableCash,
        bool buyableGold,
        bool buyableRp,
        bool isNew
    )
        : this(0, buyableCash, buyableGold, buyableRp, isNew) => this.preset = preset;

    public PrebuiltVehicleInfo(
        int stockId,
        bool buyableCash,
        bool buyableGold,
        bool buyableRp,
        bool isNew
    )
    {
        this.stockId = stockId;
        (this.buyableCash, this.buyableGold) = (buyableCash, buyableGold);
        (this.buyableRp, this.isNew) = (buyableRp, isNew);
    }
}
