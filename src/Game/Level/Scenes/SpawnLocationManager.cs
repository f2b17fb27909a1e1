namespace Vostrane.Game;

/// <summary>Start points of the players in a room's level, indexed by their slot in the room.</summary>
public sealed class SpawnLocationManager : Component
{
    public GameObject[] spawnLocations = [];
}
