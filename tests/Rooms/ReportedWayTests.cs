namespace Vostrane.Tests;

/// <summary>What is believed of the ways that other players' games report.</summary>
public class ReportedWayTests
{
    const double Began = 1000;
    static readonly Vector3 start = new(100, 0, 100);

    readonly ReportedWay way = new();
    double now = Began;
    Vector3 place = start;

    public ReportedWayTests() => way.Begin(new(Began, start, Vector3.Zero));

    /// <summary>Drives straight ahead, with a report every <c>pause</c> seconds. Returns whether it was believed all the time.</summary>
    bool Drive(Vector3 velocity, float seconds, float pause = 0.1f)
    {
        bool isBelieved = true;
        for (float t = 0; t < seconds; t += pause)
        {
            now += pause;
            place += pause * velocity;
            way.Take(new(now, place, velocity), 1);
            isBelieved &= way.IsPossible;
        }
        return isBelieved;
    }

    bool Appear(Vector3 at)
    {
        now += 0.1;
        place = at;
        way.Take(new(now, place, Vector3.Zero), 1);
        return way.IsPossible;
    }

    /// <summary>Speeds in metres a second, and seconds between two reports on lines of all kinds.</summary>
    [Theory]
    [InlineData(8, 0.1f)]
    [InlineData(20, 0.5f)]
    [InlineData(30, 2)]
    [InlineData(60, 0.1f)]
    public void AnHonestDriveIsBelievedOnAnyLine(float speed, float pause)
    {
        Assert.True(Drive(speed / 2 * Vector3.UnitX, 4, pause));
        Assert.True(Drive(speed * Vector3.UnitX, 20, pause));
        Assert.True(Drive(speed / 2 * Vector3.UnitZ, 4, pause));
        Assert.True(Drive(Vector3.Zero, 1, pause));
        // Put back on the wheels nearby, then driven on, and at last back to the start.
        Assert.True(Appear(place + new Vector3(30, 2, -30)));
        Assert.True(Drive(speed / 2 * Vector3.UnitX, 6, pause));
        Assert.True(Appear(start));
        Assert.Equal(0, way.LeftToDrive);
    }

    [Fact]
    public void AVehicleThatJumpsFarIsntShownUntilItCouldHaveDrivenThere()
    {
        Assert.False(Appear(start + 300 * Vector3.UnitX));
        Assert.True(way.HasJustJumped);
        Drive(Vector3.Zero, 15);
        Assert.False(way.IsPossible);
        Drive(Vector3.Zero, 15);
        Assert.True(way.IsPossible);
        // Jumping about on a small area isn't driving either.
        for (int i = 0; i < 50; i++)
            Appear(start + (300 + 12 * (i % 2)) * Vector3.UnitX);
        Assert.False(way.IsPossible);
    }

    [Fact]
    public void NobodyFliesLongerThanAJumpNorDrivesThroughHills()
    {
        way.PlaceOf = static (_, place) =>
            place.Y > 4 ? ReportedWay.Place.InAir
            : place.Y < -2 ? ReportedWay.Place.Nowhere
            : ReportedWay.Place.OnGround;
        // Off a ramp at 20 m/s, with 1.8 s in the air.
        for (float t = 0; t < 1.8f; t += 0.1f)
        {
            now += 0.1;
            Vector3 velocity = new(18, 9 - 9.81f * t, 0);
            place += 0.1f * velocity;
            way.Take(new(now, place, velocity), 1);
            Assert.True(way.IsPossible);
        }
        place = place with { Y = 6 };
        Assert.False(Drive(Vector3.Zero, 5));
        place = place with { Y = 0 };
        Drive(Vector3.Zero, 40);
        Assert.True(way.IsPossible);

        place = place with { Y = -5 };
        Drive(25 * Vector3.UnitX, 4);
        place = place with { Y = 0 };
        Drive(Vector3.Zero, 1);
        Assert.True(way.LeftToDrive > 60);
    }
}
