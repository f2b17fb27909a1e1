namespace Vostrane.Game;

/// <summary>Luggage on a roof rack or in a load bed. It is only visible if the player has chosen to carry some.</summary>
public class RackGear : Component;
