namespace Vostrane.Game;

/// <summary>Why a request failed, and which one.</summary>
public sealed record BackendError(string Request, string Message, int Code)
{
    /// <summary>All there is to say, for the log.</summary>
    public string Report => $"{Request}: {Message}";
}
