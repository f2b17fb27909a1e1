namespace Vostrane.Engine;

/// <summary>The window can't be opened; the message tells the player why.</summary>
public sealed class WindowException(string message) : Exception(message);
