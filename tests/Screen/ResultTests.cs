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

    [Fact]
    public void AWreckHasNoPlaceAndTheNextRaceForgetsIt()
    {
        WinScreen screen = new(new GameObject("WinMenu", Ui.canvasParent), Ui);
        RunResult derby = new(RunKind.Derby, 1) { Place = 1, Bonus = new(3, 0, 0) };
        screen.Show(derby with { IsWrecked = true, Bonus = default });
        Assert.True(Hands.Reads("DNF"));
        Assert.False(Hands.Reads(Labels.T("GoldBonus")));
        screen.Show(derby);
        Assert.True(Hands.Reads("1st") && !Hands.Reads("DNF"));
        Assert.True(Hands.Reads(Labels.T("GoldBonus")));
        Assert.False(Hands.Reads(Labels.T("RarePartBonus")));
    }
}
