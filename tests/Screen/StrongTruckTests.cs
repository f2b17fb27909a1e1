using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Tests;

/// <summary>The yard with a stock monster truck, which is stronger than many upgraded pickups.</summary>
public sealed class StrongTruckTests() : YardFixture((int)Models.LilTimmy)
{
    [Theory]
    [InlineData(2, true)]
    [InlineData(4, false)]
    public void OnlyADerbyOfStrongRivalsWarns(int rivals, bool begins)
    {
        bool isLoaded = false;
        Ui.Workshop.PrepareTooDifficultModal(MissionKind.Derby, rivals, () => isLoaded = true);
        Assert.Equal(begins, isLoaded);
    }
}
