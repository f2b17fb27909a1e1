namespace Vostrane.Tests;

/// <summary>What the game makes of its account: charges, rewards and things to use up.</summary>
public sealed class AccountTests : GameFixture
{
    static BackendLogin Account => BackendLogin.Instance;

    bool IsBlocked => Ui.Modals[(int)UIManager.ModalsEnum.Blocker] is { Active: true };

    /// <summary>Whether a charge went through. A menu that waits shows it, and always ends.</summary>
    bool Buy(int gold, int parts)
    {
        bool bought = false;
        Account.StartCloudBuyArbitrary(parts, gold, () => bought = true);
        Assert.False(bought);
        Assert.Equal(Account.LoggedIn, IsBlocked);
        HearAccount();
        Assert.False(IsBlocked);
        return bought;
    }

    [Fact]
    public void AChargeThatFailsBuysNothing()
    {
        int gold = Gold();
        Assert.True(Buy(10, 1));
        Assert.Equal(gold - 10, MoneyManager.Instance!.Gold);
        Assert.False(Buy(gold, 0));
        Account.Client.RefusesCharges = true;
        Assert.False(Buy(1, 0));
        (Account.Client.RefusesCharges, Account.Client.IsReachable) = (false, false);
        Assert.False(Buy(1, 0));
        Account.Client.IsReachable = true;
        Account.Client.LogOut();
        Assert.False(Buy(1, 0));
        Account.Login();
        HearAccount();
        Assert.Equal(gold - 10, Gold());
    }

    [Fact]
    public void WhatIsUsedUpIsGoneAtOnceAndPreciseLocatorsAreNoPlainOnes()
    {
        Account.Client.Ask(static player =>
            player.Run("rewardSpecialItem", new() { ["itemId"] = "InitialGoldOffering" })
        );
        Account.PurchasePremiumConsumable("BundleLocatorPrecise", 50);
        HearAccount();
        Assert.Equal((0, 5), Locators());
        BackendLogin.ConsumeItem(PremiumConsumable.ConsumableType.LocatorPrecise, 2);
        Assert.Equal((0, 3), Locators());
        Account.GetCurrencies();
        HearAccount();
        Assert.Equal((0, 3), Locators());

        static (int, int) Locators() =>
            (
                BackendLogin.GetConsumable(PremiumConsumable.ConsumableType.Locator),
                BackendLogin.GetConsumable(PremiumConsumable.ConsumableType.LocatorPrecise)
            );
    }
}
