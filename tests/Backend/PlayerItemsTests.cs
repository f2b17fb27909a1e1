/*
 * Checks the sharing of player-made items: who may change, find, rate and delete them, and what
 * survives a restart. Each test drives a BackendClient over a BackendService that stores below the
 * test's data folder. LogIn switches the player on the same client, and Ask sends one request and
 * waits for its result. A refused request shows as null or false, so the tests compare answers and
 * expect no exceptions.
 */
using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>What players share: each changes his own items only, and everybody finds the published ones.</summary>
public sealed class PlayerItemsTests : EngineTest
{
    /// <summary>
    /// Tests replace it to stand for a restart, so Dispose closes whichever client is current.
    /// </summary>
    BackendClient client;

    public PlayerItemsTests() => client = Start();

    /// <summary>
    /// The folder is the same at each call, so a second client reads what the first one stored. The
    /// title data allows two published maps per player, which the test of stars relies on.
    /// </summary>
    static BackendClient Start() =>
        new(
            new BackendService(
                new(
                    SectionText.Parse("", "catalogue"),
                    SectionText.Parse("[new account]\nholds = GD 1\n[finds]\nany =", "rules"),
                    SectionText.Parse("[title data]\ncustomMapsMaxUploadedPerUser = 2", "titledata")
                ),
                Path.Combine(DataFolder.Path, "backend"),
                TimeProvider.System,
                Chance.Game.Range,
                static problem => Log.Error(problem)
            )
        );

    void LogIn(string device)
    {
        client.LogIn(device, "", static _ => { }, error => Assert.Fail(error.Report));
        client.Answer();
    }

    /// <summary>
    /// The callback runs during Answer at the latest, so the result must not be read before that
    /// call. If no callback comes, the default value is returned, which looks like a refusal.
    /// </summary>
    T? Ask<T>(Func<IPlayerItems, Task<T>> request)
    {
        T? answer = default;
        client.AskItems(request, result => answer = result);
        client.Answer();
        return answer;
    }

    /// <summary>
    /// The last byte is the last character of the title, so a download tells which version was
    /// stored. The title must therefore not be empty. With an id, the call changes an existing
    /// item.
    /// </summary>
    PlayerItem? Share(string title, bool isPublished = true, string id = "") =>
        Ask(items =>
            items.Store(
                new("CustomMap")
                {
                    Id = id,
                    Title = title,
                    Files = new Dictionary<string, byte[]> { ["land"] = [1, 2, (byte)title[^1]] },
                    IsPublished = isPublished,
                }
            )
        );

    string Titles(ItemSearch search) =>
        string.Join(" ", Ask(items => items.Find(search))!.Select(static item => item.Title));

    [Fact]
    public void ADraftIsItsMakersUntilHePublishesIt()
    {
        LogIn("a");
        PlayerItem draft = Share("Gorge1", isPublished: false)!;
        LogIn("b");
        Assert.Equal("", Titles(new("CustomMap")));
        // Another player can neither read, publish, overwrite nor delete the draft, even if he
        // knows its id.
        Assert.Null(Ask(items => items.Download(draft.Id, "land")));
        Assert.Null(Ask(items => items.Publish(draft.Id)));
        Assert.Null(Share("Mine2", id: draft.Id));
        Assert.False(Ask(items => items.Delete(draft.Id)));
        LogIn("a");
        Ask(items => items.Publish(draft.Id));
        // Storing with isPublished false doesn't withdraw an item that is already published: the
        // other player finds the new version below.
        Assert.Equal(2, Share("Gorge3", isPublished: false, draft.Id)!.Version);
        LogIn("b");
        Assert.Equal("Gorge3", Titles(new("CustomMap") { Text = "gorge" }));
        Assert.Equal([1, 2, (byte)'3'], Ask(items => items.Download(draft.Id, "land")));
        Assert.Equal("", Titles(new("VehiclePreset")));
    }

    [Fact]
    public void StarsCountOnceForEachPlayerAndSortTheBest()
    {
        LogIn("a");
        PlayerItem first = Share("First")!;
        PlayerItem second = Share("Second")!;
        // The third published map exceeds the limit of two.
        Assert.Null(Share("Third"));
        // Nobody rates his own item.
        Assert.Null(Ask(items => items.Rate(first.Id, 5)));
        foreach (string voter in new[] { "b", "c" })
        {
            LogIn(voter);
            Ask(items => items.Rate(first.Id, 3));
            Ask(items => items.Rate(second.Id, 2));
            // A second rating replaces the first: the 2 given before leaves no trace, and the
            // average stays 5 with one vote per voter.
            PlayerItem rated = Ask(items => items.Rate(second.Id, 5))!;
            Assert.Equal((5, voter == "b" ? 1 : 2), (rated.Rating, rated.Votes));
            Assert.Null(Ask(items => items.Rate(second.Id, 6)));
        }
        Assert.Equal("Second First", Titles(new("CustomMap")));
        Assert.Equal("First", Titles(new("CustomMap") { Order = "rating/average asc", Count = 1 }));
        Assert.Null(Ask(items => items.Find(new("CustomMap") { Order = "price asc" })));
    }

    [Fact]
    public void AHouseholdHasOneVoteHoweverManyAccountsItHas()
    {
        ItemData level = new();
        foreach (string account in new[] { "a", "b", "c" })
            level.Rate(account, 5, "home");
        // The last rating from a home stands for all of it: 3 for "home" and 1 for "next door"
        // make two votes and an average of 2.
        level.Rate("d", 1, "next door");
        level.Rate("b", 3, "home");
        Assert.Equal((2, 2f), (level.Shown.Votes, level.Shown.Rating));
    }

    [Fact]
    public void ItemsAndFavouritesAreThereAfterARestartAndGoneWhenDeleted()
    {
        LogIn("a");
        PlayerItem level = Share("Gorge")!;
        LogIn("b");
        Ask(items => items.Keep(level.Id, true));
        // The old client is closed before a new one opens the same folder.
        client.Dispose();
        client = Start();
        LogIn("b");
        Assert.Equal([level.Id], Ask(static items => items.Kept()));
        Assert.Equal(3, Ask(items => items.Download(level.Id, "land"))!.Length);
        LogIn("a");
        Assert.True(Ask(items => items.Delete(level.Id)));
        client.Dispose();
        client = Start();
        LogIn("b");
        Assert.Empty(Ask(static items => items.Kept())!);
        Assert.Empty(Ask(items => items.Get([level.Id]))!);
        // Deletion must remove the files from the disk too, not just the entries.
        Assert.Empty(
            Directory.EnumerateFiles(
                Path.Combine(DataFolder.Path, "backend", "items"),
                "*",
                SearchOption.AllDirectories
            )
        );
    }

    /// <summary>
    /// Names that lead out of the folder, are empty or contain a separator make the whole item
    /// fail.
    /// </summary>
    [Theory]
    [InlineData("../../accounts.json")]
    [InlineData("")]
    [InlineData("a/b")]
    public void AFileNameStaysInItsFolder(string name)
    {
        LogIn("a");
        Dictionary<string, byte[]> files = new() { [name] = [1] };
        Assert.Null(Ask(items => items.Store(new("CustomMap") { Files = files })));
    }

    public override void Dispose()
    {
        client.Dispose();
        base.Dispose();
    }
}
