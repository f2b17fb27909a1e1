namespace Vostrane.Backend;

/// <summary>The service refuses a request, and says why. Reasons that callers tell apart have a code.</summary>
public sealed class BackendException(string message, int code = 0) : Exception(message)
{
    /// <summary>The service didn't answer: nobody knows whether it has done what was asked.</summary>
    public const int Unreachable = -1;

    public int Code => code;
}
