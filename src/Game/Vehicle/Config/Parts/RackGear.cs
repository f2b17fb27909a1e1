namespace Vostrane.Game;

/// <summary>Luggage on a rack or in a bed, shown if the build carries it.</summary>
public class RackGear : Component;
