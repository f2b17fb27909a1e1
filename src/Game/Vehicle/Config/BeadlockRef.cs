namespace Vostrane.Game;

/// <summary>Marks the ring that clamps a tyre to its rim (beadlock), so that other code finds it in a wheel's model.</summary>
public class BeadlockRef : Component { }
