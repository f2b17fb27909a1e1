namespace Vostrane.Tests;

/// <summary>What screens tell of a drive, and what they ask the account for.</summary>
public sealed class ResultTests : GameFixture
{
    int Run(int seconds, int reward, int target = 195, int limit = 300, int damage = 0)
    {
        Ui.SetupWinScreen(false, 0, 0, 0);
        Ui.SetUpMissionWinScreen(
            4,
            seconds,
            MissionSelectionManager.Minutes(seconds),
            target,
            limit,
            reward,
            false,
            damage,
            out int bonus
        );
        return bonus;
    }

    int GoldFor(Action drive)
    {
        int before = Gold();
        drive();
        return Gold() - before;
    }

    [Theory]
    [InlineData(150, 2000, 400)]
    [InlineData(190, 2000, 250)]
    [InlineData(195, 2000, 0)]
    [InlineData(240, 2000, 0)]
    public void WhoeverBeatsTheTargetTimeGetsMore(int seconds, int reward, int bonus) =>
        Assert.Equal(bonus, Run(seconds, reward));

    [Fact]
    public void TheAccountGivesWhatTheScreenNames()
    {
        // 300 / 600 is raised to one, 12000 / 600 kept at 15; each counts twice.
        Assert.Equal(2, GoldFor(() => Run(195, 300)));
        Assert.Equal(30, GoldFor(() => Run(100, 12_000)));
        Assert.Equal(8, GoldFor(() => Run(240, 2000, damage: 4)));
        Assert.Equal(0, GoldFor(() => Run(240, 2000)));
    }

    [Fact]
    public void InTheDaysEventTheBonusIsTwoAndAHalfTimesAsLarge()
    {
        GameStateManager.Instance.dailyRaceMode = true;
        // 201 becomes 502.5, and that the even 502.
        Assert.Equal(502, Run(100, 1005));
        Assert.Equal(" 3 014", Ui.WinMenuMissionRewardText.Content.Split(" <")[0].PadLeft(6));
        Assert.False(Ui.WinMenuDisableableDaily[0].Active);
    }

    [Theory]
    [InlineData(0, "0")]
    [InlineData(1, "1st")]
    [InlineData(22, "22nd")]
    [InlineData(23, "23rd")]
    [InlineData(11, "11th")]
    [InlineData(113, "113th")]
    [InlineData(101, "101st")]
    public void PlacesAreSaidAsPeopleSayThem(int place, string said) =>
        Assert.Equal(said, UIManager.AddOrdinal(place));

    [Fact]
    public void AWreckHasNoPlaceAndTheNextRaceForgetsIt()
    {
        Ui.SetupWinScreen(true, 0, 0, 0);
        Ui.dead = true;
        Ui.SetUpRaceWinScreen(2, 0, 0, 0);
        Assert.Equal("DNF", Ui.WinMenuPlaceText.Content);
        Assert.False(Ui.WinRaceBonusParent!.Active);
        Ui.SetUpRaceWinScreen(1, 3, 0, 0);
        Assert.Equal("1st", Ui.WinMenuPlaceText.Content);
        Assert.True(Ui.WinRaceGoldParent!.ActiveInHierarchy || Ui.WinRaceGoldParent.Active);
        Assert.False(Ui.WinRaceRpParent!.Active);
    }
}
