namespace Vostrane.Backend;

/// <summary>The service refuses a request, and says why.</summary>
public sealed class BackendException(string message) : Exception(message);
