namespace Vostrane.Game;

/// <summary>
/// Gives the player the contents of an opened crate. The account service decides what they are; without an account it is a
/// few points.
/// </summary>
public partial class NativeManager
{
    /// <summary>Fires when the player has received a crate's contents.</summary>
    public static event Action<CrateContents>? CrateOpened;

    public static void RewardCrate(Crate.Rarity myRarity)
    {
        Log.Info($"rewarding crate {myRarity}");
        if (BackendLogin.Instance is { LoggedIn: true } account)
        {
            account.Rewards.StartCrateReward(myRarity, Tell);
            return;
        }
        int points = Chance.Effects.Range(1000, 2500);
        MoneyManager.Instance.Living()?.EarnMoney(points);
        Tell(new(Crate.Rarity.Common, points, 0, 0));

        static void Tell(CrateContents contents) => CrateOpened?.Invoke(contents);
    }
}
