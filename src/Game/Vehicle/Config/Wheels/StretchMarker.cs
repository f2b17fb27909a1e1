namespace Vostrane.Game;

/// <summary>Marks the place to which a long load bed moves the rear axle.</summary>
public class StretchMarker : Component;
