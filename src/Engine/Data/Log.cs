namespace Vostrane.Engine;

/// <summary>One place for all messages of the game: to standard error, and to whoever listens.</summary>
public static class Log
{
    public enum Level
    {
        Info,
        Warning,
        Error,
    }

    /// <summary>Somebody looks for a fault and wants to read of every step.</summary>
    public static bool Details { get; set; }

    /// <summary>Hears every message; a test run fails on errors it did not expect.</summary>
    public static event Action<Level, string>? Written;

    /// <summary>What only matters while looking for a fault. Costs nothing while nobody does.</summary>
    public static void Detail(DetailText text)
    {
        if (text.Finish() is { } line)
            Write(Level.Info, line);
    }

    public static void Info(string text) => Write(Level.Info, text);

    public static void Warning(string text) => Write(Level.Warning, text);

    public static void Error(string text) => Write(Level.Error, text);

    public static void Error(string where, Exception e) =>
        Write(Level.Error, $"{where}: {e.GetType().Name}: {e.Message}\n{e.StackTrace}");

    static void Write(Level level, string text)
    {
        Console.Error.WriteLine(level == Level.Info ? text : $"{level}: {text}");
        Written?.Invoke(level, text);
    }
}
