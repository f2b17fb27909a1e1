namespace Vostrane.Game;

/// <summary>Marks the point at which a part stays attached to the vehicle when it comes loose.</summary>
public class HingeAnchorRef : Component;
