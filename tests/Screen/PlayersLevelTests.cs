/*
 * Plays two accounts in turn through one game. The maker shares and publishes a level through the
 * menus, then a stranger finds it, marks it as a favourite, opens it and rates it. Press and Find
 * work the menus by label, and LogInAs switches the account. Requests to the account are answered
 * through callbacks, so HearAccount has to run before a result is read.
 */
using Vostrane.Backend;
using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>A player shares a level through the menus; another one finds it, rates it and drives in it.</summary>
public sealed class PlayersLevelTests : GameFixture
{
    /// <summary>
    /// Waits up to 200 frames for the control to be reachable, and on failure lists those that are.
    /// The frames after the click let the next window open.
    /// </summary>
    static void Press(string label)
    {
        for (int i = 0; i < 200 && Find(label) is null; i++)
            Hands.Frame();
        Assert.True(
            Find(label) is not null,
            $"{label}? "
                + string.Join(
                    " | ",
                    Interface.Reachable().Select(static c => c.Label + c.Object.Name)
                )
        );
        Hands.Click(Find(label)!);
        for (int i = 0; i < 30; i++)
            Hands.Frame();
    }

    /// <summary>
    /// Takes the first reachable control whose label or object name matches, so a covered button is
    /// not found.
    /// </summary>
    static Selectable? Find(string label) =>
        Interface
            .Reachable()
            .Find(control => control.Label == label || control.Object.Name == label);

    void LogInAs(string device)
    {
        BackendLogin.Instance.Client.LogIn(device, "", static _ => { }, static _ => { });
        HearAccount();
        // Comes after the login is answered, and fills in hello, which tells the players apart and
        // later appears as the level's Creator.
        BackendLogin.Instance.StartCloudHelloWorld();
        HearAccount();
    }

    [Fact]
    public void ASharedLevelIsFoundRatedAndDrivenByOthers()
    {
        LevelShelf.Save(new TerrainGenerator(new Landscape("Dunes"), 3).Generate("Dune"));
        LogInAs("maker");
        string maker = BackendLogin.Instance.hello;
        Ui.ShowModalEnum(ModalsEnum.CustomLocalLevelSelection);
        Press("Dune");
        Press("Share");
        Press("Share");
        Press("Save");
        Press("OK");
        Press("Dune");
        Press("Publish");
        Press("Publish");
        Press("OK");
        Ui.CloseAllMenus();

        LogInAs("stranger");
        Assert.NotEqual(maker, BackendLogin.Instance.hello);
        Ui.ShowModalEnum(ModalsEnum.CustomLevelRepository);
        HearAccount();
        // The warning about strangers' levels comes once until the game ends: another test may have seen it.
        if (Find("OK") is not null)
            Press("OK");
        Press("Dune");
        Press("Favourite");
        PlayerItem? found = null;
        // Set by the callback, so it stays null until the account is heard.
        LevelCatalogue.Find(new ItemSearch(LevelCatalogue.Kind), items => found = items[0]);
        HearAccount();
        Assert.Equal((maker, true, 1), (found!.Creator, found.IsPublished, found.Version));
        Assert.True(LevelCatalogue.IsKept(found.Id));
        // A list that was asked for before a click doesn't undo it.
        LevelCatalogue.GetKept(static _ => { });
        // The answer to GetKept still names the level but arrives after this click, and must not
        // bring the mark back.
        LevelCatalogue.Keep(found.Id, false);
        HearAccount();
        Assert.False(LevelCatalogue.IsKept(found.Id));

        bool isReady = false;
        Ui.LevelOpener.Prepare(found, () => isReady = true);
        for (int i = 0; i < 60 && !isReady; i++)
            Hands.Frame();
        Assert.True(isReady);
        Assert.Equal(LevelId.Published(maker, found.Id, 1), LevelList.Chosen!.Traits.Id);

        // The second rating replaces the first: one vote with a mean of 2, and not two votes with
        // a mean of 3.
        LevelRatings.Rate(found.Id, 4);
        LevelRatings.Rate(found.Id, 2);
        HearAccount();
        LevelCatalogue.Get(found.Id, item => found = item);
        HearAccount();
        Assert.Equal((2f, 1), (found.Rating, found.Votes));
        Assert.Equal(2, LevelRatings.Of(found.Id));
        // The choice is static, so it is cleared for the tests that follow.
        LevelList.Choose(null);
    }
}
