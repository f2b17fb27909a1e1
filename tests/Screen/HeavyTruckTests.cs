using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Tests;

/// <summary>The yard with a lorry that rolls over in the bends of races.</summary>
public sealed class HeavyTruckTests() : YardFixture((int)Models.Hauler)
{
    [Fact]
    public void ALorryIsWarnedOfRacesWithBends()
    {
        SerializedMissionInfo race = new()
        {
            missionType = 1,
            distance = 393,
            laps = 3,
            raceType = 0,
            targetTime = 94,
        };
        Assert.Equal(Labels.T("RaceHeavy"), RaceAdvice.For(new MissionOffer(race)));
        GarageManager.Instance.garageData.ownedVehicles!.Add(
            new((int)Models.Edge) { vehicleName = "Wanda" }
        );
        Assert.Contains("Wanda", RaceAdvice.For(new MissionOffer(race)));
        (race.distance, race.laps, race.raceType, race.targetTime) = (1384, 1, 1, 42);
        Assert.Equal("", RaceAdvice.For(new MissionOffer(race)));
    }
}
