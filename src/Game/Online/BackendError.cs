namespace Vostrane.Game;

/// <summary>A failed request, with its name and the reason.</summary>
public sealed record BackendError(string Request, string Message, int Code)
{
    /// <summary>The error as one line for the log.</summary>
    public string Report => $"{Request}: {Message}";
}
