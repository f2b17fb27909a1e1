namespace Vostrane.Engine;

/// <summary>A loading task that takes several frames. Routines can wait for it.</summary>
public sealed class Loading
{
    public bool IsDone { get; private set; }

    /// <summary>The error as a sentence for the player; null if all went well.</summary>
    public string? Error { get; private set; }

    public Scene? Scene { get; internal set; }

    /// <summary>The loaded asset. Null until loading is done, if it failed, and when a scene was loaded instead.</summary>
    public object? Result { get; internal set; }

    public void Finish(string? error)
    {
        Error = error;
        IsDone = true;
    }
}
