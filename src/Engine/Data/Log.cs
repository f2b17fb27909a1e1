namespace Vostrane.Engine;

/// <summary>
/// The game's log. Listeners get every message. Errors are printed to standard error; with <see cref="Details"/> all other
/// messages are, too.
/// </summary>
public static class Log
{
    public enum Level
    {
        Info,
        Warning,
        Error,
    }

    /// <summary>Whether information, warnings and the messages of <see cref="Detail"/> are printed too.</summary>
    public static bool Details { get; set; }

    /// <summary>Called for every logged message.</summary>
    public static event Action<Level, string>? Written;

    /// <summary>Logs a message for developers. Without <see cref="Details"/> its text isn't even put together.</summary>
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
        if (Details || level == Level.Error)
            Console.Error.WriteLine(level == Level.Info ? text : $"{level}: {text}");
        Written?.Invoke(level, text);
    }
}
