namespace Vostrane.Tests;

/// <summary>The way along a level's roads to a place that the player has chosen.</summary>
public sealed class RoadGuideTests
{
    static LevelPoint At(float x, float z) => new(new Vector3(x, 0, z), 0);

    [Fact]
    public void TheWayToAPlaceBehindAWallLeadsThroughTheGate()
    {
        LevelFile level = new("") { Heights = new(2) };
        level.Points["road 0"] = [.. Enumerable.Range(0, 21).Select(i => At(10 * i, 0))];
        level.Points["road 1"] = [.. Enumerable.Range(0, 13).Select(i => At(200, 5 * i))];
        level.Points["road 2"] = [.. Enumerable.Range(0, 14).Select(i => At(190 - 10 * i, 60))];
        List<Vector2> way = [];
        new RoadGuide(
            level,
            new Vector2(60, 50),
            isWalled: static (from, to) => from.Y < 20 != to.Y < 20 && from.X < 195
        ).Trace(new Vector2(50, 1), way);
        Assert.Contains(way, static point => point is { X: 200, Y: > 20 and < 50 });
        Assert.Equal(new Vector2(60, 60), way[^2]);
    }

    [Fact]
    public void TreesOnTheLastStretchDoNotLeadBackToTheRoad()
    {
        LevelFile level = new("") { Heights = new(2) };
        level.Points["road 0"] = [.. Enumerable.Range(0, 21).Select(i => At(10 * i, 0))];
        RoadGuide guide = new(
            level,
            new Vector2(200, 200),
            static place => place is { X: > 202, Y: > 100 and < 130 }
        );
        List<Vector2> way = [];
        guide.Trace(new Vector2(200, 20), way);
        Assert.Single(way);
        way.Clear();
        guide.Trace(new Vector2(205, 60), way);
        Assert.Single(way);
    }

    [Fact]
    public void TheWayTakesRoadsUnlessTheyAreALongWayRound()
    {
        LevelFile level = new("") { Heights = new(2) };
        // A road to the east, and one that leaves it northwards a few metres beside its end.
        level.Points["road 0"] = [.. Enumerable.Range(0, 21).Select(i => At(10 * i, 0))];
        level.Points["road 1"] = [.. Enumerable.Range(0, 21).Select(i => At(205, 5 + 10 * i))];
        List<Vector2> way = [];
        RoadGuide guide = new(level, new Vector2(215, 200));
        guide.Trace(new Vector2(2, 3), way);
        Assert.Contains(new Vector2(200, 0), way);
        Assert.Contains(new Vector2(205, 105), way);
        Assert.Equal(new Vector2(215, 200), way[^1]);

        way.Clear();
        guide.Trace(new Vector2(240, 180), way);
        Assert.InRange(way.Count, 1, 3);

        // Tents stand on the straight way to the road, and the line leads past them.
        way.Clear();
        new RoadGuide(
            level,
            new Vector2(215, 200),
            isBarred: static (from, to) => from.X == 60 && to.X > 65
        ).Trace(new Vector2(60, 30), way);
        Assert.Equal(new Vector2(60, 0), way[0]);

        // Two roads lead to a place, and the southern one is a little longer. Who looks south needn't turn round.
        LevelFile loop = new("") { Heights = new(2) };
        loop.Points["road 0"] =
        [
            At(0, 0),
            At(0, 20),
            At(20, 20),
            At(40, 20),
            At(60, 20),
            At(80, 20),
        ];
        loop.Points["road 1"] =
        [
            At(0, 0),
            At(0, -20),
            At(20, -20),
            At(40, -20),
            At(60, -20),
            At(80, -20),
        ];
        RoadGuide round = new(loop, new Vector2(80, 2));
        Assert.Equal(20, SecondFrom(new Vector2(0, 1)));
        Assert.Equal(-20, SecondFrom(new Vector2(0, -1)));

        // Who looks away from a place has to turn round, and isn't led on along the road first.
        LevelFile straight = new("") { Heights = new(2) };
        straight.Points["road 0"] = [.. Enumerable.Range(0, 21).Select(i => At(10 * i, 0))];
        way.Clear();
        new RoadGuide(straight, Vector2.Zero).Trace(new Vector2(104, 1), way, Vector2.UnitX);
        Assert.InRange(way[0].X, 0, 110);
        Assert.True(way[1].X < 104);

        // The road comes nearest to a place below a cliff, but the way leaves it above.
        LevelFile cliff = new("") { Heights = new(1025) };
        for (int i = 100 * cliff.Heights.Row; i < cliff.Heights.Length; i++)
            cliff.Heights[i] = 100;
        cliff.Points["road 0"] = [At(0, 80), At(10, 80), At(20, 80), At(30, 80), At(40, 80)];
        cliff.Points["road 1"] = [At(0, 90), At(0, 100), At(0, 110), At(0, 120), At(0, 130)];
        way.Clear();
        new RoadGuide(cliff, new Vector2(40, 104)).Trace(Vector2.Zero, way);
        Assert.Equal(new Vector2(0, 100), way[^2]);
        // Who stands above, beside the road, isn't led straight down to the one below, however long his own is.
        cliff.Points["road 0"] = [.. Enumerable.Range(0, 21).Select(i => At(10 * i, 80))];
        cliff.Points["road 1"] = [.. Enumerable.Range(0, 41).Select(i => At(200, 80 + 10 * i))];
        way.Clear();
        new RoadGuide(cliff, new Vector2(0, 80)).Trace(new Vector2(190, 300), way);
        Assert.Equal(new Vector2(200, 300), way[0]);

        // A river lies between the road and a place, and a bridge is far.
        LevelFile shore = new("") { Heights = new(2) };
        shore.Waters.Add(new("river", new Vector3(90, 1.5f, 100), new Vector3(190, 3, 12), 0, []));
        shore.Points["road 0"] = [.. Enumerable.Range(0, 21).Select(i => At(10 * i, 85))];
        shore.Points["road 1"] = [At(200, 95), At(200, 105), At(200, 115)];
        shore.Points["road 2"] = [.. Enumerable.Range(0, 17).Select(i => At(190 - 10 * i, 120))];
        way.Clear();
        new RoadGuide(shore, new Vector2(40, 112)).Trace(new Vector2(0, 84), way);
        Assert.Contains(new Vector2(200, 105), way);

        // The shorter of two roads leads through deep mud; and where trees stand beside a road, the way leaves it behind them.
        loop.Points["soft0"] = [At(20, -20), At(30, -20), At(40, -20)];
        way.Clear();
        new RoadGuide(loop, new Vector2(80, -12)).Trace(Vector2.Zero, way);
        Assert.Contains(new Vector2(40, 20), way);
        way.Clear();
        new RoadGuide(level, new Vector2(100, 30), static at => at.X < 105 && at.Y > 5).Trace(
            new Vector2(2, 3),
            way
        );
        Assert.InRange(way[^2].X, 110, 150);

        // Who is near, but has a tree before him, is led round it.
        way.Clear();
        new RoadGuide(
            new LevelFile("") { Heights = new(2) },
            new Vector2(0, 30),
            static at => Vector2.Distance(at, new Vector2(0, 15)) < 2
        ).Trace(Vector2.Zero, way);
        Assert.Equal(2, way.Count);
        Assert.Equal(5, MathF.Abs(way[0].X));

        float SecondFrom(Vector2 ahead)
        {
            way.Clear();
            round.Trace(Vector2.Zero, way, ahead);
            return way.Find(static point => point != Vector2.Zero).Y;
        }
    }
}
