/*
 * Checks the crates of a level through CrateManager, from the places read from the level's text to
 * their renewal and their sharing in a room. Most tests call Add, which makes a manager from
 * crates.txt alone without loading the level; the test for walls loads each level in full, as it
 * needs roads and walls. The manager, the login and the multiplayer flag are reached through
 * static members, so a test sets what it depends on before it lets crates appear.
 */
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>Crates in a level: how many, where, and that none is lost.</summary>
public sealed class CrateTests : GameFixture
{
    public CrateTests() => ModelTemplates.Install();

    static CrateManager Add(string level)
    {
        CrateManager.Add(
            SectionText.Read(Path.Combine(Resources.Folder, "Levels", level, "crates.txt")),
            null
        );
        return CrateManager.Current!;
    }

    [Theory]
    [InlineData("Forest")]
    [InlineData("Desert")]
    public void LevelsHaveEnoughPlacesAndOtherCratesInHolidays(string level)
    {
        CrateManager crates = Add(level);
        Assert.True(crates.CrateSpawnLocationsEasy.Length >= 3);
        Assert.True(crates.CrateSpawnLocationsMedium.Length >= 2);
        Assert.True(crates.CrateSpawnLocationsHard.Length >= 2);
        BackendLogin.Instance.Season.isWinterHoliday = true;
        (crates.amountEasy, crates.amountMed, crates.amountHard) = (1, 2, 1);
        // Marks the amounts above as settled before the crates appear. One easy, two medium and
        // one hard then give Common, twice Uncommon and, in the winter holidays, Xmas in the place
        // of the hard one. The order counts in the comparison.
        crates.determinedAmts = true;
        crates.RespawnCrates();
        Assert.Equal(
            [Crate.Rarity.Common, Crate.Rarity.Uncommon, Crate.Rarity.Uncommon, Crate.Rarity.Xmas],
            crates.spawnedCrates.Select(static made => made!.Get<Crate>()!.myRarity)
        );
    }

    /// <summary>Arrows lead from the road straight to a crate: a wall in between would hold the player up for good.</summary>
    [Fact]
    public void NoWallStandsBetweenACrateAndTheRoad()
    {
        LevelList.Register();
        List<string> walled = [];
        foreach (LevelTraits level in LevelList.Levels)
        {
            Ui.Travel.LoadLevel(level.Number);
            for (int frame = 0; LevelList.Current != level || !PlayerVehicle.IsReady; frame++)
            {
                // Loading takes many frames; this bound makes a level that never gets ready fail
                // instead of hanging the run.
                Assert.InRange(frame, 0, 3000);
                Hands.Frame();
            }
            LevelInfo here = LevelInfo.Current!;
            Vector2[] roads =
            [
                .. here
                    .File.Points.Where(static line => line.Key.StartsWith("road"))
                    .SelectMany(static line => line.Value)
                    .Select(static point => Flat(point.Position)),
            ];
            CrateManager crates = CrateManager.Current!;
            foreach (
                GameObject place in crates
                    .CrateSpawnLocationsEasy.Concat(crates.CrateSpawnLocationsMedium)
                    .Concat(crates.CrateSpawnLocationsHard)
            )
            {
                Vector2 spot = Flat(place.Position);
                // Distance to the nearest road point, seen from above. If it is 10, an easy crate
                // is checked against all points up to 45 away, a medium or hard one only against
                // those at exactly 10.
                float off = roads.Min(road => Vector2.Distance(road, spot));
                // Beside a road one may also come from another one that is hardly farther away.
                float nearby = crates.CrateSpawnLocationsEasy.Contains(place) ? 35 : 0;
                // One walled line is enough to report the place. Places are collected over all
                // levels, so that a failure names every one of them at once.
                if (
                    Array.Exists(
                        roads,
                        road =>
                            Vector2.Distance(road, spot) <= off + nearby
                            && here.IsWalled(road, spot)
                    )
                )
                    walled.Add($"{level.Folder} {spot}");
            }
        }
        Assert.Empty(walled);

        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    /// <summary>
    /// Figures are the crates opened today, then the easy, medium and hard ones expected: after 12
    /// there are still two medium crates, after 25 only one.
    /// </summary>
    [Theory]
    [InlineData(12, 1, 2, 1)]
    [InlineData(25, 1, 1, 1)]
    public void WhoHasOpenedManyFindsFewer(int today, int easy, int medium, int hard)
    {
        Assert.True(BackendLogin.Instance.LoggedIn);
        CrateManager crates = Add("Forest");
        BackendLogin.Instance.PlayerFigures.todayCrates = today;
        crates.DetermineCrates();
        Assert.Equal(
            (easy, medium, hard),
            (crates.amountEasy, crates.amountMed, crates.amountHard)
        );
    }

    [Fact]
    public void OnlyAFarRestartReplacesOpenedCratesAndShutOnesStayWhereTheyAre()
    {
        CrateManager crates = Add("Forest");
        Hands.Frame();
        int count = crates.spawnedCrates.Count;
        // The first crate stays shut throughout, while Open destroys the last in the list, so the
        // two don't meet as long as there is more than one.
        GameObject shut = crates.spawnedCrates[0]!;
        Vector3 place = shut.Position;
        Open();
        // A restart 250 away renews nothing, one 350 away brings the missing crate back: the limit
        // lies in between.
        crates.RenewAfterRestart(250);
        Assert.Equal(count - 1, Standing());
        crates.RenewAfterRestart(350);
        Assert.Equal(count, Standing());
        // Not twice in a minute.
        Open();
        crates.RenewAfterRestart(350);
        Assert.Equal(count - 1, Standing());
        // During a mission there are none; afterwards all are back.
        crates.DespawnCrates();
        Assert.Equal(0, Standing());
        crates.RespawnCrates();
        Assert.Equal(count, Standing());
        Assert.Equal(place, shut.Position);
        Assert.Distinct(crates.spawnedCrates.Select(static made => made!.Get<Crate>()!.myLocation));

        void Open() => GameObject.Destroy(crates.spawnedCrates[^1]);

        // Counts neither destroyed crates nor those that are merely inactive.
        int Standing() => crates.spawnedCrates.Count(static made => made != null && made!.Active);
    }

    [Fact]
    public void ACrateThatFellOutOfTheWorldComesBack()
    {
        GameObject crate = new("Crate") { Position = new Vector3(3, 2, 1) };
        crate.Add<RigidBody>().Kinematic = true;
        crate.Add<Crate>();
        Hands.Frame();
        crate.Position = new Vector3(0, -1501, 0);
        for (int i = 0; i < 51; i++)
            Hands.Frame();
        // Back above the place where it stood in its first frame: the height is 2 + 5 = 7. The
        // body is kinematic, so it doesn't fall in the meantime and the comparison can be exact.
        Assert.Equal(new Vector3(3, 7, 1), crate.Position);
    }

    [Fact]
    public void PlayersOfARoomShareTwoCratesAndHearWhenOneIsOpened()
    {
        StoppedTime time = new();
        using RoomServer server = new(time);
        time.Pass(20);
        TestPlayer other = new("other", time, () => server);
        RoomConnection way = RoomConnection.Open(
            other,
            _ =>
            {
                (MemoryLink mine, MemoryLink its) = MemoryLink.Pair();
                server.Admit(its);
                return Task.FromResult<Link?>(mine);
            }
        );
        way.Client.Connect(PlayerKey.Create(), "me", "eu");
        way.Client.Create(new RoomOptions { Name = "trail" }, new Dictionary<string, object?>());
        other.Client.Join("trail");
        // Read only for its effect: it dispatches the joining and empties Heard, so that the
        // counts below start from nothing.
        _ = other.News;
        way.Client.Dispatch();
        MultiplayerManager.instance.isMultiplayer = true;
        try
        {
            CrateManager crates = Add("Forest");
            crates.SpawnOnlineCrates();
            Assert.True(Hears("1:101:", 2));
            // As after a mission: nobody else would see more of them.
            crates.RespawnCrates();
            Assert.Empty(crates.spawnedCrates);

            GameObject first = crates.onlineCrate!;
            Assert.False(crates.onlineCrate2 == null);
            first.Get<Crate>()!.SendExplode();
            Hands.Frame();
            // The variable still holds its reference; the comparison is true because a destroyed
            // GameObject equals null. Assert.Null would look at the bare reference and fail.
            Assert.True(first == null);
            Assert.False(crates.onlineCrate2 == null);
            Assert.True(Hears("1:203:", 1));
        }
        finally
        {
            // The flag belongs to a shared instance and would otherwise stay set for later tests,
            // even after a failure here.
            MultiplayerManager.instance.isMultiplayer = false;
            GameObject.Destroy(way.Object);
            other.Client.Dispose();
        }

        // Messages leave by the clock of the real world.
        bool Hears(string what, int times) =>
            SpinWait.SpinUntil(
                () =>
                {
                    other.Client.Dispatch();
                    // Heard isn't emptied between tries, so the count covers everything since News
                    // was read. Waiting ends as soon as the number is met, or fails after ten
                    // seconds.
                    return other.Heard.Count(news => news.StartsWith(what)) == times;
                },
                10_000
            );
    }
}
