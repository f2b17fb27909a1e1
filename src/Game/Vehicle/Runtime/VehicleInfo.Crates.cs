/*
 * Settles a found crate in a fixed order: at most one locator is used up, the crate locators are
 * refreshed, the reward for the crate's rarity is requested, and the statistics follow only if a
 * login instance exists.
 */
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>What a vehicle's driver gets for a crate, and what finding it has used up.</summary>
public partial class VehicleInfo
{
    void RewardCrate(Crate crate)
    {
        // Order matters: with one locator of each type, only the precise one is spent, because the
        // loop ends at the first type in stock.
        foreach (
            ConsumableType locator in (ConsumableType[])
                [ConsumableType.LocatorPrecise, ConsumableType.Locator]
        )
            if (BackendLogin.GetConsumable(locator) > 0)
            {
                BackendLogin.ConsumeItem(locator, 1);
                break;
            }
        CrateManager.Current.Living()?.RefreshCrateLocators();
        NativeManager.RewardCrate(crate.myRarity);
        // Without an account the reward has already been requested; only the counters are skipped.
        if (BackendLogin.Instance is not { } account)
            return;
        account.PlayerFigures.IncrementPlayerStat("DailyCrates");
        account.PlayerFigures.IncrementPlayerStat("TotalCrates");
        account.PlayerFigures.RefreshCrateStat();
    }
}
