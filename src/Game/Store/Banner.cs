namespace Vostrane.Game;

/// <summary>Time-limited sales, gifts of a free vehicle or a free upgrade, and adverts.</summary>
public partial class Banner : Component
{
    static Banner? instance;

    public static Banner Instance => instance!;

    /// <summary>Sale of vehicles: lower prices in points.</summary>
    public Sale VehicleSale { get; } = new("salestart", "saleend", "discount");

    /// <summary>Lower prices in points for levels of engine, suspension, wheels and winch.</summary>
    public Sale UpgradeSale { get; } = new("upgradeSalestart", "upgradeSaleend", "upgradeDiscount");

    /// <summary>Sale in the store for real money, where there is one: more points for the same price.</summary>
    public Sale StoreSale { get; } = new("iapSalestart", "iapSaleend", "iapDiscount");

    // Gifts that the player hasn't used yet: a free vehicle (freeCarMode) and a free upgrade (freeUpgradeMode).
    public bool freeCarMode;
    public bool freeUpgradeMode;

    protected override void OnCreated()
    {
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Object.SurviveSceneLoads();
        freeCarMode = Preferences.GetBool("freeCarMode");
        freeUpgradeMode = Preferences.GetBool("freeUpgradeMode");
        VehicleSale.Load();
        UpgradeSale.Load();
        StoreSale.Load();
    }

    public void SetFreeCarMode(bool state) => Keep("freeCarMode", freeCarMode = state);

    public void SetFreeUpgradeMode(bool state) => Keep("freeUpgradeMode", freeUpgradeMode = state);

    static void Keep(string key, bool state)
    {
        Preferences.SetBool(key, state);
        Preferences.Save();
    }
}
