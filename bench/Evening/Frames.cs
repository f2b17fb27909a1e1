namespace Vostrane.Bench;

/// <summary>Runs the game's frames as fast as it can, until something has happened.</summary>
static class Frames
{
    /// <summary>Runs frames until <paramref name="done"/> holds; a minute of the game is enough for all that menus do.</summary>
    public static void Until(
        Func<bool> done,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(done))] string what = ""
    )
    {
        for (int frame = 0; !done(); frame++)
        {
            if (frame > 3600)
                throw new TimeoutException($"Never came true: {what}");
            Loop.RunFrame(ProvingGround.Frame);
        }
    }

    public static void Run(float seconds)
    {
        for (int i = 0; i < seconds / ProvingGround.Frame; i++)
            Loop.RunFrame(ProvingGround.Frame);
    }
}
