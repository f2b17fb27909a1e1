namespace Vostrane;

/// <summary>Thrown for a start option that can't be carried out. The message is shown to the player as it is.</summary>
public sealed class OptionException(string message) : Exception(message);
