using Vostrane.Backend;
using Amounts = Vostrane.Game.Amounts;

namespace Vostrane.Tests;

/// <summary>What the screen after a run tells.</summary>
public sealed class ResultTests : GameFixture
{
    [Theory]
    [InlineData(0, "0")]
    [InlineData(1, "1st")]
    [InlineData(22, "22nd")]
    [InlineData(23, "23rd")]
    [InlineData(11, "11th")]
    [InlineData(113, "113th")]
    [InlineData(101, "101st")]
    public void PlacesAreSaidAsPeopleSayThem(int place, string said) =>
        Assert.Equal(said, Amounts.AddOrdinal(place));

    [Theory]
    [InlineData(0, "0")]
    [InlineData(750, "750")]
    [InlineData(-1200, "-1 200")]
    [InlineData(1234567, "1 234 567")]
    public void AmountsAreWrittenInGroupsOfThree(int amount, string written) =>
        Assert.Equal(written, Labels.Grouped(amount));

    [Fact]
    public void ThePlayerIsToldHowFarTheNextTruckIs()
    {
        GarageManager.Instance.garageData.ownedVehicles = [new VehiclePreset(29)];
        NativeManager.playerData.score = 7000;
        SavingsGoal next = SavingsGoal.Find()!.Value;
        Assert.Equal((12_000, 5000), (next.Price, next.Missing));
        Assert.StartsWith("3 more like this", next.Tell(2000));
        Assert.StartsWith("One more like this", next.Tell(5000));
        Assert.StartsWith("5 000", next.Tell(0));
        NativeManager.playerData.score = 12_000;
        Assert.Contains("dealership", next.Tell(2000));
        // What he has chosen himself comes first, until he has it.
        SavingsGoal.Choose("Roof rack", 15_000);
        Assert.Equal(
            (15_000, 3000),
            (SavingsGoal.Find()!.Value.Price, SavingsGoal.Find()!.Value.Missing)
        );
        SavingsGoal.Reach("Roof rack");
        Assert.Equal(12_000, SavingsGoal.Find()!.Value.Price);
        // Who has the best truck saves for nothing.
        GarageManager.Instance.garageData.ownedVehicles = [new VehiclePreset(24)];
        Assert.Null(SavingsGoal.Find());
    }

    [Fact]
    public void AWreckHasNoPlaceAndTheNextRaceForgetsIt()
    {
        WinScreen screen = new(new GameObject("WinMenu", Ui.canvasParent), Ui);
        RunResult derby = new(MissionKind.Derby, 1)
        {
            Place = 1,
            Reward = 750,
            KillPoints = 500,
            Bonus = new(3, 0, 0),
        };
        screen.Show(derby with { IsWrecked = true, Bonus = default });
        Assert.True(Hands.Reads("DNF"));
        Assert.False(Hands.Reads(Labels.T("GoldBonus")));
        screen.Show(derby);
        Assert.True(Hands.Reads("1st") && !Hands.Reads("DNF"));
        Assert.True(Hands.Reads(Amounts.Points(750)));
        Assert.True(Hands.Reads(Labels.T("GoldBonus")));
        Assert.False(Hands.Reads(Labels.T("RarePartBonus")));
    }
}
