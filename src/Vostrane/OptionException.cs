namespace Vostrane;

/// <summary>A start option that can't be followed; the message is the whole sentence for the player.</summary>
public sealed class OptionException(string message) : Exception(message);
