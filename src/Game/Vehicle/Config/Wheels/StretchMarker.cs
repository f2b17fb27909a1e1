namespace Vostrane.Game;

/// <summary>Marks where a long load bed wants the rear axle.</summary>
public class StretchMarker : Component;
