/*
 * Checks the wallet's arithmetic: how income is multiplied and rounded, where the balance and the
 * multiplier stop, and how points, gold and rare parts convert. Balance and multiplier live in the
 * static player data, which the tests also set directly. Each movement of points writes an event
 * to the log, and Hear keeps the latest for comparison. The last two tests look at the screen, at
 * the shown balance and at the fading info line.
 */
using System.Globalization;

namespace Vostrane.Tests;

public sealed class WalletTests : GameFixture
{
    static MoneyManager Wallet => MoneyManager.Instance!;

    string LastReport { get; set; } = "";

    /// <summary>
    /// The log's event is static and would go on calling this object after its test, so Dispose
    /// takes the handler off again.
    /// </summary>
    public WalletTests() => Log.Written += Hear;

    public override void Dispose()
    {
        Log.Written -= Hear;
        base.Dispose();
    }

    void Hear(Log.Level level, string text)
    {
        if (text.StartsWith("Event "))
            LastReport = text["Event ".Length..];
    }

    /// <summary>
    /// At 25 hundredths, 150 becomes 187.5 and goes up to 188, while 2 becomes 2.5 and goes down to
    /// 2. At 50, 7 becomes 10.5 and goes down to 10.
    /// </summary>
    [Theory]
    [InlineData(25, 150, 188)]
    [InlineData(25, 2, 2)]
    [InlineData(25, 6, 8)]
    [InlineData(50, 3, 4)]
    [InlineData(50, 7, 10)]
    [InlineData(50, 1, 2)]
    public void WhatIsEarnedIsMultipliedAndHalvesGoToTheEvenNumber(
        int hundredths,
        int amount,
        int gain
    )
    {
        int before = Wallet.score;
        Wallet.AddIncomeMultiplier(hundredths);
        Wallet.EarnMoney(amount, "MissionReward", "race");
        Assert.Equal(gain, Wallet.score - before);
        // Goals and reports count what was earned, not what it became.
        Assert.Equal(amount, DailyGoals.Current.sessionPointsEarned);
        Assert.Equal($"Source:Points:{amount}:MissionReward:race", LastReport);
    }

    [Fact]
    public void GiftsAreNotMultipliedAndTheWalletNeverRefuses()
    {
        NativeManager.playerData.score = 400;
        Wallet.AddIncomeMultiplier(100);
        // Subtracting a negative amount is a gift: 400 + 500 = 900 in spite of the doubled income,
        // and it is reported as a source.
        Wallet.SubtractMoney(-500);
        Assert.Equal((900, "Source:Points:500::"), (Wallet.score, LastReport));
        Wallet.SubtractMoney(1000, "Vehicle", "4");
        Assert.Equal((-100, "Sink:Points:1000:Vehicle:4"), (Wallet.score, LastReport));
        Wallet.EarnSomeCurrencyNoMult(0, 100);
        // Only currency 0 is points: the 100 lift the balance from -100 to 0, and the 50 of
        // currency 2 leave it there.
        Wallet.EarnSomeCurrencyNoMult(2, 50);
        Assert.Equal(0, Wallet.score);
        NativeManager.playerData.score = int.MaxValue - 5;
        Wallet.EarnMoney(100);
        // The sum would pass the largest int; it stops there instead of turning negative.
        Assert.Equal(int.MaxValue, Wallet.score);
    }

    [Fact]
    public void TheMultiplierStaysBetweenOneAndFourAndAHalf()
    {
        Wallet.AddIncomeMultiplier(300);
        Wallet.AddIncomeMultiplier(100);
        // 300 + 100 is cut to 350 hundredths, which on top of 1 makes 4.5. Taking 400 from that
        // stops at 0, not at -50.
        Assert.Equal((4.5f, 350), (Wallet.mult, Stored));
        Wallet.AddIncomeMultiplier(-400);
        Assert.Equal((1, 0), (Wallet.mult, Stored));
        NativeManager.playerData2.incomeMultilplierHundredths = 25;
        // The multiplier follows the stored hundredths even when they are written past the wallet.
        Assert.Equal(1.25f, Wallet.mult);
    }

    static int Stored => NativeManager.playerData2.incomeMultilplierHundredths;

    /// <summary>
    /// The rough prices fit 750 points to a gold, rounded to steps of five: 1875 is 2.5 gold and
    /// goes down, 1876 goes up to 5. What would round to nothing costs 1, and just a price of 0
    /// stays free. The precise ones fit 749 without steps: 750,000 gives 1001.
    /// </summary>
    [Theory]
    [InlineData(0, false, 0)]
    [InlineData(1000, false, 1)]
    [InlineData(1875, false, 1)]
    [InlineData(1876, false, 5)]
    [InlineData(9375, false, 10)]
    [InlineData(10000, false, 15)]
    [InlineData(100000, false, 135)]
    [InlineData(748, true, 1)]
    [InlineData(750000, true, 1001)]
    public void APriceInPointsHasAPriceInGold(int points, bool precise, int gold) =>
        Assert.Equal(gold, MoneyManager.ConvertPtsToGoldForBuy(points, precise));

    /// <summary>
    /// Fits six gold to a part with halves going to the even number: 15 is 2.5 and gives 2, 21 is
    /// 3.5 and gives 4. Three gold would round to 0 but still cost 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 1)]
    [InlineData(9, 2)]
    [InlineData(15, 2)]
    [InlineData(21, 4)]
    [InlineData(100, 17)]
    public void APriceInGoldHasAPriceInRareParts(int gold, int parts) =>
        Assert.Equal(parts, MoneyManager.ConvertGoldToRpForBuy(gold));

    [Fact]
    public void GoldComesOnlyFromTheAccountAndIsShownOnlyWithOne()
    {
        int held = Gold();
        NativeManager.playerData.score = 1234567;
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        HearAccount();
        Assert.True(Hands.Reads("1 234 567"));
        Assert.True(Hands.Reads(held.ToString("### ### ##0", CultureInfo.InvariantCulture)));
        BackendLogin.Instance.Client.LogOut();
        Ui.RefreshPointsBalance();
        Assert.True(Hands.Reads("1 234 567"));
        // Without an account the gold sign must vanish, not show 0, while the points stay.
        Assert.False(Hands.Reads(CurrencySprites.gold));
    }

    [Fact]
    public void ALineOnTheDrivingScreenFadesAndASecondOneBeginsAnew()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        InfoLine shown = Ui.controlUIManager!.InfoLine;
        shown.ShowInfoText("first", new Color(1, 0, 0));
        Text line = shown.IngameInfoText;
        for (int i = 0; i < 30; i++)
            Hands.Frame();
        // Half of the fade has passed after 30 frames, so the line is about half transparent.
        Assert.InRange(line.Colour!.Value.A, 0.4f, 0.6f);
        shown.ShowInfoText("second", new Color(0, 1, 0));
        // The second text uses the same line, so both its place and its opacity must start over.
        Assert.Equal(
            (shown.IngameInfoTextDefaultPosition, 1),
            (line.Area.Offset, line.Colour!.Value.A)
        );
        // A whole fade of 60 frames and two to spare, after which the line is switched off.
        for (int i = 0; i < 62; i++)
            Hands.Frame();
        Assert.False(line.Object.Active);
    }
}
