namespace Vostrane.Game;

/// <summary>What a crate pays: the account decides, or without one a few points.</summary>
public partial class NativeManager
{
    public static void RewardCrate(Crate.Rarity myRarity)
    {
        Log.Info($"rewarding crate {myRarity}");
        if (BackendLogin.Instance is { LoggedIn: true } account)
        {
            account.StartCrateReward(myRarity);
            return;
        }
        int points = Chance.Effects.Range(1000, 2500);
        MoneyManager.Instance.Living()?.EarnMoney(points);
        if (UIManager.GetInstance() is not { } ui)
            return;
        ui.ShowCrateReward(Crate.Rarity.Common, points, 0, 0, [], []);
        ui.UISM.Living()?.PlayKaching();
    }
}
