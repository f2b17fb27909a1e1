namespace Vostrane.Backend;

/// <summary>
/// Thrown when the service refuses a request; the message says why. Reasons that callers must tell apart have a code.
/// </summary>
public sealed class BackendException(string message, int code = 0) : Exception(message)
{
    /// <summary>Error code: the service didn't answer, so the request may or may not have been carried out.</summary>
    public const int Unreachable = -1;

    public int Code => code;
}
