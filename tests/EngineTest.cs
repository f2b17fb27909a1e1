namespace Vostrane.Tests;

/// <summary>Gives each test a fresh engine, and fails it on any logged error that it did not expect.</summary>
public abstract class EngineTest : IDisposable
{
    readonly List<string> errors = [];

    protected EngineTest()
    {
        Loop.Reset();
        TestData.Fresh();
        // The clock begins anew, and what was noted by the old one would lie in the future.
        GameStateManager.lastSceneLoadTime = 0;
        // What one test draws doesn't change the next one's luck.
        Chance.Game.Restart(1);
        Chance.Effects.Restart(2);
        Log.Written += Hear;
    }

    /// <summary>Managers and others that are known everywhere forget themselves when they are destroyed, not in a fresh start.</summary>
    internal static void DestroyAll()
    {
        foreach (GameObject o in Scenes.Roots().ToArray())
            GameObject.Destroy(o);
        Loop.RunFrame(1 / 60f);
    }

    void Hear(Log.Level level, string text)
    {
        // Several threads may speak at once.
        if (level == Log.Level.Error)
            lock (errors)
                errors.Add(text);
    }

    /// <summary>The test wants an error that contains these words; it is crossed off.</summary>
    protected void ExpectError(string words)
    {
        int at = errors.FindIndex(e => e.Contains(words));
        Assert.True(at >= 0, $"no error tells of \"{words}\"");
        errors.RemoveAt(at);
    }

    /// <summary>Errors with these words are what the test is about, however many there are.</summary>
    protected void IgnoreErrors(string words) => errors.RemoveAll(e => e.Contains(words));

    protected static void Steps(int count)
    {
        for (int i = 0; i < count; i++)
            Loop.RunStep();
    }

    protected static void Frames(int count, float seconds = 1 / 60f)
    {
        for (int i = 0; i < count; i++)
            Loop.RunFrame(seconds);
    }

    public virtual void Dispose()
    {
        Log.Written -= Hear;
        DestroyAll();
        Loop.Reset();
        Assert.Empty(errors);
        GC.SuppressFinalize(this);
    }
}
