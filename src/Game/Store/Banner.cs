namespace Vostrane.Game;

/// <summary>Lower prices for a while, and single purchases that cost nothing.</summary>
public partial class Banner : Component
{
    static Banner? instance;

    public static Banner Instance => instance!;

    /// <summary>What prices in points are multiplied with: below 1 during a sale.</summary>
    public float saleMultiplier = 1;

    // The next vehicle or upgrade is free.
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
    }

    public void SetFreeCarMode(bool state) => Keep("freeCarMode", freeCarMode = state);

    public void SetFreeUpgradeMode(bool state) => Keep("freeUpgradeMode", freeUpgradeMode = state);

    static void Keep(string key, bool state)
    {
        Preferences.SetBool(key, state);
        Preferences.Save();
    }

    /// <summary>What a price in points comes to now; halves go to the even number.</summary>
    public static int SalePrice(int price) => Maths.Round(Instance.saleMultiplier * price);
}
