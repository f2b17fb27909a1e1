/*
 * Tests how CrateManager chooses, places and renews the crates of a level, and how a single Crate
 * saves itself from falling for ever. The tests set the account's holiday flag or today's count on
 * BackendLogin.Instance first and then call the manager's steps by hand, so the results don't hang
 * on the calendar or on chance.
 */
namespace Vostrane.Tests;

/// <summary>Crates in a level: how many, where, and that none is lost.</summary>
public sealed class CrateTests : GameFixture
{
    public CrateTests() => ModelTemplates.Install();

    /// <summary>
    /// The manager registers itself as Current, which is how the tests get hold of it.
    /// </summary>
    static CrateManager Add(string level)
    {
        CrateManager.Add(level, null);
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
        BackendLogin.Instance.isWinterHoliday = true;
        (crates.amountEasy, crates.amountMed, crates.amountHard) = (1, 2, 1);
        // Marks the amounts set above as decided. The crates then come in the order easy, medium,
        // hard, and in the winter holidays the hard one is an Xmas crate.
        crates.determinedAmts = true;
        crates.RespawnCrates();
        Assert.Equal(
            [Crate.Rarity.Common, Crate.Rarity.Uncommon, Crate.Rarity.Uncommon, Crate.Rarity.Xmas],
            crates.spawnedCrates.Select(static made => made!.Get<Crate>()!.myRarity)
        );
    }

    [Theory]
    [InlineData(12, 1, 2, 1)]
    [InlineData(25, 1, 1, 1)]
    public void WhoHasOpenedManyFindsFewer(int today, int easy, int medium, int hard)
    {
        Assert.True(BackendLogin.Instance.LoggedIn);
        CrateManager crates = Add("Forest");
        // Set before the amounts are determined. From 12 to 25 opened crates only the medium ones
        // drop, from two to one; one easy and one hard remain.
        BackendLogin.Instance.todayCrates = today;
        crates.DetermineCrates();
        Assert.Equal(
            (easy, medium, hard),
            (crates.amountEasy, crates.amountMed, crates.amountHard)
        );
    }

    [Fact]
    public void OnlyAFarRestartBringsOthersAndNotTwiceInAMinute()
    {
        CrateManager crates = Add("Forest");
        Hands.Frame();
        GameObject first = crates.spawnedCrates[0]!;
        // A restart 250 away keeps the crates, one 350 away replaces them. The same distance
        // again, with no frame in between, is too soon and keeps the second set.
        crates.RenewAfterRestart(250);
        Assert.False(first == null);
        crates.RenewAfterRestart(350);
        Assert.True(first == null);
        GameObject second = crates.spawnedCrates[0]!;
        crates.RenewAfterRestart(350);
        Assert.False(second == null);
    }

    [Fact]
    public void ACrateThatFellOutOfTheWorldComesBack()
    {
        GameObject crate = new("Crate") { Position = new Vector3(3, 2, 1) };
        // Kinematic, so the crate stays exactly where the test puts it instead of falling by
        // itself.
        crate.Add<RigidBody>().Kinematic = true;
        crate.Add<Crate>();
        // The crate starts at its proper place in this frame. That is where it returns to, 5
        // higher: from Y 2 to Y 7.
        Hands.Frame();
        crate.Position = new Vector3(0, -1501, 0);
        for (int i = 0; i < 51; i++)
            Hands.Frame();
        Assert.Equal(new Vector3(3, 7, 1), crate.Position);
    }
}
