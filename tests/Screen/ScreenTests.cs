namespace Vostrane.Tests;

public sealed class ScreenTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("vostrane-test-").FullName;
    readonly string before = DataFolder.Path;

    public ScreenTests()
    {
        Loop.Reset();
        DataFolder.Path = folder;
        Preferences.Reload();
        ImageTexture.Install();
        Managers.Create();
        GarageManager.Instance.garageData.ownedVehicles = [new VehiclePreset(0)];
    }

    public void Dispose()
    {
        Loop.Reset();
        DataFolder.Path = before;
        Preferences.Reload();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void NothingIsCutOrOutOfReachInAnyLanguageAndSize() =>
        Assert.Equal(
            "",
            string.Join(
                '\n',
                ScreenReview.Run(Environment.GetEnvironmentVariable("VOSTRANE_SCREENS"))
            )
        );
}
