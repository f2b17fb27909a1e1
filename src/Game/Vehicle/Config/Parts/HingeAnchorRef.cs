namespace Vostrane.Game;

/// <summary>Marks where a part keeps hanging when it comes loose.</summary>
public class HingeAnchorRef : Component;
