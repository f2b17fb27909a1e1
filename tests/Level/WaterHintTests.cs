namespace Vostrane.Tests;

/// <summary>The warning that the water ahead is too deep for the vehicle.</summary>
public sealed class WaterHintTests : VehicleTest
{
    /// <param name="beyond">Where the road leads from a place before the water; null if there is no road.</param>
    /// <param name="turn">How quickly the vehicle turns, in radians a second.</param>
    [Theory]
    [InlineData(null, 0, true)]
    [InlineData(null, 1.2f, false)]
    [InlineData(0, 0, true)]
    [InlineData(90, 0, false)]
    public void OnlyWaterOnTheWayIsWarnedOf(int? beyond, float turn, bool warned)
    {
        LevelFile level = LevelFile.Read(Path.Combine(Resources.Folder, "Levels/ProvingGround"));
        new GameObject("Level").Add<LevelInfo>().File = level;
        Vector3 here = Vehicle.Position;
        level.Points.Clear();
        if (beyond is { } heading)
        {
            Vector3 bend = here + new Vector3(0, 0, 15);
            Vector3 way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, heading, 0));
            level.Points["road"] =
            [
                new LevelPoint(here - new Vector3(0, 0, 40), 0),
                new LevelPoint(bend, 0),
                new LevelPoint(bend + 100 * way, 0),
            ];
        }
        level.Waters.Add(
            new LevelVolume("lake", here + new Vector3(0, 3, 40), new Vector3(200, 4, 20), 0, [])
        );
        InfoLine line = new(new GameObject("Screen"));
        WaterHint hint = new(line);
        for (int frame = 0; frame < 30; frame++)
        {
            Body.Velocity = new Vector3(0, 0, 10);
            Body.AngularVelocity = new Vector3(0, turn, 0);
            hint.Step(Vehicle.Get<VehicleInfo>()!);
            Frames(1);
        }
        Assert.Equal(warned, line.IngameInfoText.Object.Active);
    }
}
