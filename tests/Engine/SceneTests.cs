/*
 * Checks the order of events in a scene load, what outlasts a load and how a failed one ends. The
 * constructor registers scenes under a name and an index, with builders that can spread their work
 * over frames. Actor notes its creation, first frame and destruction in the log, and the tests
 * call Scenes.Load, run frames and compare the log and the loaded scenes.
 */
using System.Collections;

namespace Vostrane.Tests;

public class SceneTests : EngineTest
{
    /// <summary>
    /// Static, since the static SceneLoaded handler writes to it too. It outlives the instance made
    /// for each test, so the constructor has to clear it.
    /// </summary>
    static readonly List<string> log = [];

    class Actor : Component
    {
        protected internal override void OnCreated() => log.Add($"{Name} created");

        protected internal override void OnFirstFrame() => log.Add($"{Name} first");

        protected internal override void OnDestroyed() => log.Add($"{Name} destroyed");
    }

    public SceneTests()
    {
        log.Clear();
        Scenes.Register("menu", 1, _ => Build("menu actor", 0));
        Scenes.Register("forest", 2, _ => Build("forest actor", 3));
        Scenes.Register("broken", 3, static _ => throw new InvalidOperationException("no ground"));
    }

    static IEnumerator Build(string name, int frames)
    {
        // As Build is an iterator, the actor is made when the loading first advances it, not when
        // Build is called.
        new GameObject(name).Add<Actor>();
        for (int i = 0; i < frames; i++)
            yield return null;
    }

    [Fact]
    public void A_scene_is_created_then_announced_then_begins()
    {
        Scenes.SceneLoaded += static scene => log.Add($"{scene.Name} loaded");
        Loading loading = Scenes.Load(2);
        Frames(2);
        Assert.False(loading.IsDone);
        Frames(3);
        Assert.Equal(["forest actor created", "forest loaded", "forest actor first"], log);
        Assert.Equal(
            ("forest", 2),
            (loading.Scene!.Name, GameObject.FindByName("forest actor")!.Scene.BuildIndex)
        );
    }

    [Fact]
    public void Loading_alone_keeps_only_what_is_to_last()
    {
        Scenes.Load(1);
        Frames(1);
        GameObject keeper = new("keeper");
        keeper.SurviveSceneLoads();
        // With false the new scene replaces the loaded ones; the default, as in the last load
        // below, adds to them.
        Scenes.Load("forest", false);
        Frames(5);
        Assert.Contains("menu actor destroyed", log);
        Assert.Equal("forest", Assert.Single(Scenes.Loaded).Name);
        Assert.Same(Scenes.Active, Scenes.Loaded[0]);
        Assert.Same(keeper, GameObject.FindByName("keeper"));
        Scenes.Load(1);
        Frames(1);
        Assert.Equal(["forest", "menu"], Scenes.Loaded.Select(static s => s.Name));
    }

    /// <summary>
    /// Index 3 has a builder that throws, index 9 was never registered. Either way the load must
    /// finish, with the reason both logged and kept in Error.
    /// </summary>
    [Theory]
    [InlineData(3, "no ground")]
    [InlineData(9, "there is no scene 9")]
    public void A_failed_load_ends_and_says_why(int index, string reason)
    {
        Loading loading = Scenes.Load(index);
        Frames(1);
        ExpectError(reason);
        Assert.True(loading.IsDone);
        Assert.Contains(reason, loading.Error);
    }
}
