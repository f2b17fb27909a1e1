namespace Vostrane.Game;

/// <summary>Luggage on a rack or in a load bed; visible if the build has chosen it.</summary>
public class RackGear : Component;
