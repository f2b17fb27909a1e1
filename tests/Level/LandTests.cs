/*
 * Builds levels, either generated from a seed or flat at one height, and passes them through
 * LevelLand.Finish, which shapes the rim and roads and grows the areas. Everything that a test
 * wants to have an effect is added before that call; afterwards the test samples heights, layers
 * and plants. SlopeAt is the common measure of steepness.
 */
namespace Vostrane.Tests;

/// <summary>Land that players' levels begin with, and the rules by which it is finished: roads and growing areas.</summary>
public class LandTests : EngineTest
{
    static LevelFile Flat(float height = 10)
    {
        LevelFile level = new Landscape("Plain").Empty("Mine");
        // Cleared so that a test grows only the areas that it adds itself.
        level.Areas.Clear();
        float[] heights = new float[513 * 513];
        heights.AsSpan().Fill(height);
        level.Heights = new GroundHeights(heights, 513);
        return level;
    }

    [Theory]
    [InlineData("Plain")]
    [InlineData("Hills")]
    [InlineData("Mountains")]
    [InlineData("Dunes")]
    [InlineData("Snow")]
    public void GeneratedLandCanBeDrivenInAndNotLeft(string name)
    {
        LevelFile level = new TerrainGenerator(new Landscape(name), 5).Generate("Mine");
        LevelLand.Finish(level);

        Assert.True(level.Starts.Count >= 10);
        foreach (LevelPoint start in level.Starts)
        {
            float ground = level.HeightAt(start.Position.X, start.Position.Z);
            // A start may lie up to 5 cm in the ground or half a metre above it, since the ground
            // is finished around it.
            Assert.InRange(start.Position.Y - ground, -0.05f, 0.5f);
            Assert.True(SlopeAt(level, start.Position) < 0.35f);
        }
        foreach (LevelRoad road in level.Roads)
            for (int i = 1; i < road.Points.Count; i++)
            {
                Vector3 way = road.Points[i] - road.Points[i - 1];
                // Rise is measured against the horizontal length, so no stretch of road may climb
                // or fall by 40 % or more.
                Assert.True(MathF.Abs(way.Y) < 0.4f * new Vector2(way.X, way.Z).Length());
            }
        // Whoever drives straight out meets a slope that no truck climbs.
        for (float along = 100; along < level.Size - 100; along += 60)
        {
            // The steepest spot counts, not the average: a single stretch above 0.7, about 35
            // degrees, is enough to stop a truck on this line.
            float steepest = 0;
            for (float x = 1; x < 130; x += 1)
                steepest = MathF.Max(steepest, SlopeAt(level, new Vector3(x, 0, along)));
            Assert.True(steepest > 0.7f, $"{name} can be left at {along}: {steepest}");
        }
        Assert.InRange(level.Scatter.Sum(static kind => kind.Pieces.Length), 5000, 60_000);
        Assert.Empty(level.Problems);
    }

    [Fact]
    public void FlatLandEndsAtAWallAndALakeInDeepWater()
    {
        LevelFile level = Flat();
        // The water reaches from x = 900 to 1100 and so over the far edge, while the near edge
        // stays dry. One level thus shows both kinds of ending.
        level.Waters.Add(new LevelVolume("water", new(1000, 11, 512), new(200, 4, 2000), 0, []));
        // This tree stands within the rim, where the ground changes under it, so its height of 10
        // has to be corrected along with the land.
        level.Scatter.Add(new ScatterKind("Nature/Spruce", [new(new Vector3(3, 10, 300), 0, 1)]));
        LevelLand.Finish(level);

        for (float along = 30; along < level.Size - 200; along += 5)
        {
            Assert.True(SteepestFromWest(along) > 1.5f, $"no wall at {along}");
            Assert.InRange(level.HeightAt(level.Size - 2, along), 7, 8);
        }
        // Just inside the rim the ground must still have its old height.
        Assert.Equal(10, level.HeightAt(LandRim.Width + 1, 300), 0.01f);
        Vector3 tree = level.Scatter[^1].Pieces[0].Position;
        Assert.Equal(level.HeightAt(tree.X, tree.Z), tree.Y, 0.01f);

        float SteepestFromWest(float along)
        {
            float steepest = 0;
            for (float x = 1; x < LandRim.Width; x++)
                steepest = MathF.Max(steepest, SlopeAt(level, new Vector3(x, 0, along)));
            return steepest;
        }
    }

    /// <summary>
    /// Takes the height difference over two units along x and along z, and halves the length of
    /// both together. Ground that rises 0.35 per unit along x differs by 0.7 and gives 0.35.
    /// </summary>
    static float SlopeAt(LevelFile level, Vector3 p) =>
        new Vector2(
            level.HeightAt(p.X + 1, p.Z) - level.HeightAt(p.X - 1, p.Z),
            level.HeightAt(p.X, p.Z + 1) - level.HeightAt(p.X, p.Z - 1)
        ).Length() / 2;

    [Fact]
    public void TheSameSeedGivesTheSameLevel()
    {
        Landscape hills = new("Hills");
        // Comparing the written bytes covers all that a level file holds, without naming each
        // property.
        byte[] first = LevelWriter.Write(new TerrainGenerator(hills, 3).Generate("Mine"));
        byte[] again = LevelWriter.Write(new TerrainGenerator(hills, 3).Generate("Mine"));
        // Without another seed, a generator that ignored its seed would pass too.
        byte[] other = LevelWriter.Write(new TerrainGenerator(hills, 4).Generate("Mine"));

        Assert.Equal(first, again);
        Assert.NotEqual(first, other);
    }

    [Fact]
    public void ARoadShapesAndPaintsTheGroundThatItRunsThrough()
    {
        LevelFile level = Flat();
        level.Roads.Add(
            new LevelRoad(RoadNodeType.Dirt, 0, [new(200, 12, 300), new(300, 14, 300)])
        );
        level.Roads.Add(new LevelRoad(RoadNodeType.Primary, 0, [new(600, 30, 600)]));
        LevelLand.Finish(level);

        // Halfway between road points at 12 and 14 the ground has to be 13, up from 10; 40 units
        // to the side it is untouched.
        Assert.Equal(13, level.HeightAt(250, 300), 0.15f);
        Assert.Equal("dirt", level.LayerAt(250, 300).Name);
        Assert.Equal(10, level.HeightAt(250, 340), 0.01f);
        Assert.NotEqual("dirt", level.LayerAt(250, 340).Name);
        // A single point is no road.
        Assert.Equal(10, level.HeightAt(600, 600), 0.01f);
    }

    [Fact]
    public void ARoadCrossesWaterInAFordAndPlantsFollowItsBanks()
    {
        LevelFile level = Flat();
        level.Waters.Add(new LevelVolume("water", new(250, 12, 300), new(20, 4, 60), 0, []));
        // Stands 7 units beside the second road, which is cut 4 below the flat ground. On the bank
        // the tree must end up lower than its old 10, but not below the road's 6.
        level.Scatter.Add(new ScatterKind("Nature/Spruce", [new(new Vector3(360, 10, 307), 0, 1)]));
        level.Roads.Add(
            new LevelRoad(RoadNodeType.Dirt, 0, [new(200, 10, 300), new(300, 10, 300)])
        );
        level.Roads.Add(new LevelRoad(RoadNodeType.Dirt, 0, [new(340, 6, 300), new(380, 6, 300)]));
        LevelLand.Finish(level);

        // The ground was at 10 and the road too, so it has to be raised here, to just under the
        // water's height of 12.
        Assert.InRange(level.HeightAt(250, 300), 11.5f, 11.9f);
        Vector3 tree = level.Scatter[^1].Pieces[0].Position;
        Assert.InRange(tree.Y, 6, 9);
        Assert.Equal(level.HeightAt(tree.X, tree.Z), tree.Y, 0.01f);
    }

    [Fact]
    public void AnAreaGrowsAlikeEachTimeAndNeverOnRoadsOrUnderWater()
    {
        // Two separate levels get the same contents, so differing plants would mean that growth
        // depends on something else.
        LevelFile[] levels = [Flat(), Flat()];
        foreach (LevelFile level in levels)
        {
            level.Areas.Add(
                new PlantArea("conifers", "wood", new(300, 0, 300), new(200, 100), 30, 1, 9)
            );
            level.Roads.Add(
                new LevelRoad(RoadNodeType.Dirt, 0, [new(200, 10, 300), new(400, 10, 300)])
            );
            level.Waters.Add(new LevelVolume("water", new(300, 11, 380), new(60, 2, 60), 0, []));
            LevelLand.Finish(level);
        }

        ScatterPiece[] plants = [.. levels[0].Scatter.SelectMany(static kind => kind.Pieces)];
        Assert.Equal(plants, levels[1].Scatter.SelectMany(static kind => kind.Pieces));
        Assert.InRange(plants.Length, 300, 1200);
        // The road runs along z = 300, so this difference is the distance from its middle.
        Assert.All(plants, static plant => Assert.True(MathF.Abs(plant.Position.Z - 300) > 2.3f));
        // Only ferns are looked for in the water; other kinds aren't checked.
        Assert.DoesNotContain(
            levels[0].Scatter,
            static kind => kind.Path == "Nature/Fern" && kind.Pieces.Any(InWater)
        );

        static bool InWater(ScatterPiece plant) =>
            Vector2.Distance(new(plant.Position.X, plant.Position.Z), new(300, 380)) < 30;
    }

    [Fact]
    public void NoLevelGrowsMorePlantsThanOneMayHave()
    {
        LevelFile level = Flat();
        // The four areas cover the same ground and together ask for more than the limit. The sum
        // has to meet the limit exactly, so growth goes on until it is reached.
        for (int i = 0; i < 4; i++)
            level.Areas.Add(
                new PlantArea("meadow", "even", new(512, 0, 512), new(1000, 1000), 0, 1, i)
            );
        LevelLand.Finish(level);

        Assert.Equal(
            TextureScatterer.MostPlants,
            level.Scatter.Sum(static kind => kind.Pieces.Length)
        );
    }
}
