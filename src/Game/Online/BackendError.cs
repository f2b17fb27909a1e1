namespace Vostrane.Game;

/// <summary>Error of a failed request: the request's name, the reason and an error code.</summary>
public sealed record BackendError(string Request, string Message, int Code)
{
    /// <summary>The error as one line for the log.</summary>
    public string Report => $"{Request}: {Message}";
}
