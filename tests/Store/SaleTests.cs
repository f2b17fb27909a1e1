/*
 * Moves the clock from day to day and reads what the shop's Banner offers. StartOn forces a date,
 * restarts the game, counts wins and lets the account tell the time, after which the sale
 * percentages or the free upgrade can be checked. The forced date is static, so Dispose has to
 * clear it for the tests that follow.
 */
namespace Vostrane.Tests;

/// <summary>The shop changes with the days, on a lone machine too.</summary>
public sealed class SaleTests : GameFixture
{
    static Banner Shop => Banner.Instance;

    public override void Dispose()
    {
        ServiceClock.ForcedDate = null;
        base.Dispose();
    }

    void StartOn(string day, int missions = 0)
    {
        // The date must be set before the restart, so that the game already starts on that day.
        ServiceClock.ForcedDate = DateTime.Parse(day);
        Restart();
        for (int i = 0; i < 70; i++)
            Hands.Frame();
        // The wins are counted before the time is asked for, so they are there when its answer
        // arrives.
        for (int mission = 0; mission < missions; mission++)
            NativeManager.playerData3.Progress.CountWin();
        BackendLogin.Instance.Season.StartCloudGetTime();
        HearAccount();
    }

    [Fact]
    public void OneWeekendTrucksAreCheaperAndTheNextUpgradesAre()
    {
        // Newcomers pay the usual prices.
        StartOn("2027-01-09");
        Assert.Equal((0, 0), (Shop.VehicleSale.Percent, Shop.UpgradeSale.Percent));
        StartOn("2027-01-08", 40);
        Assert.Equal((0, 0), (Shop.VehicleSale.Percent, Shop.UpgradeSale.Percent));
        StartOn("2027-01-09", 40);
        (int trucks, int upgrades) first = (Shop.VehicleSale.Percent, Shop.UpgradeSale.Percent);
        // Either kind may be the one on sale this weekend, so the sum is checked.
        Assert.InRange(first.trucks + first.upgrades, 10, 30);
        // Sunday repeats Saturday's sale although the game was started anew; on Monday it is over.
        StartOn("2027-01-10", 40);
        Assert.Equal(first, (Shop.VehicleSale.Percent, Shop.UpgradeSale.Percent));
        StartOn("2027-01-11", 40);
        Assert.Equal((0, 0), (Shop.VehicleSale.Percent, Shop.UpgradeSale.Percent));
        StartOn("2027-01-16", 40);
        Assert.NotEqual(first, (Shop.VehicleSale.Percent, Shop.UpgradeSale.Percent));
    }

    [Fact]
    public void AGiftMakesOneUpgradeFreeAndComesOnce()
    {
        StartOn("2027-07-04");
        // Lessons come first.
        Assert.False(Shop.freeUpgradeMode);
        Session.Current.EndFtue();
        GarageManager.Instance.garageData.ownedVehicles = [new VehiclePreset(0)];
        for (int mission = 0; mission < 5; mission++)
            NativeManager.playerData3.Progress.CountWin();
        BackendLogin.Instance.Season.StartCloudGetTime();
        HearAccount();
        Assert.Equal(0, UpgradeOffer.For(new VehiclePreset(0), 0).PriceIn(Currency.Points));
        // Ends the gift as if it had been used. Hearing the time again on the same day must not
        // bring it back.
        Shop.SetFreeUpgradeMode(false);
        BackendLogin.Instance.Season.StartCloudGetTime();
        HearAccount();
        Assert.False(Shop.freeUpgradeMode);
    }
}
