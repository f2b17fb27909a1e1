namespace Vostrane.Game;

/// <summary>Marks the ring in a beadlock model.</summary>
public class BeadlockRef : Component { }
