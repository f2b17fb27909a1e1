namespace Vostrane.Engine;

/// <summary>Thrown when the window can't be opened; the message tells the player why.</summary>
public sealed class WindowException(string message) : Exception(message);
