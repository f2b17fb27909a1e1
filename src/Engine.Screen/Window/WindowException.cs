namespace Vostrane.Engine;

/// <summary>There can be no window; the message says why, for the player.</summary>
public sealed class WindowException(string message) : Exception(message);
