namespace Vostrane.Backend;

/// <summary>The service refuses a request, and says why. Reasons that callers tell apart have a code.</summary>
public sealed class BackendException(string message, int code = 0) : Exception(message)
{
    /// <summary>The service didn't answer, so the request may or may not have been carried out.</summary>
    public const int Unreachable = -1;

    public int Code => code;
}
