using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Tests;

/// <summary>The yard with a stock monster truck, which is stronger than many upgraded pickups.</summary>
public sealed class StrongTruckTests() : YardFixture((int)Models.LilTimmy)
{
    [Theory]
    [InlineData(0, 2, true)]
    [InlineData(0, 4, false)]
    [InlineData(1, 4, true)]
    public void OnlyADerbyOfStrongRivalsWarns(int engine, int rivals, bool begins)
    {
        GarageManager.Instance.GetActiveVehiclePreset().engineUpgradeLevel = engine;
        bool isLoaded = false;
        Ui.Workshop.PrepareTooDifficultModal(MissionKind.Derby, rivals, () => isLoaded = true);
        Assert.Equal(begins, isLoaded);
    }
}
