namespace Vostrane.Game;

/// <summary>Start places of a room's players in its level, by their slot.</summary>
public sealed class SpawnLocationManager : Component
{
    public GameObject[] spawnLocations = [];
}
