namespace Vostrane.Game;

/// <summary>On each beadlock model: its ring.</summary>
public class BeadlockRef : Component { }
