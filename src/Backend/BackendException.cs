namespace Vostrane.Backend;

/// <summary>The service refuses a request, and says why. Reasons that callers tell apart have a code.</summary>
public sealed class BackendException(string message, int code = 0) : Exception(message)
{
    public int Code => code;
}
