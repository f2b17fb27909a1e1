namespace Vostrane.Game;

/// <summary>Where the players of a room start in its level, by their slot.</summary>
public sealed class SpawnLocationManager : Component
{
    public GameObject[] spawnLocations = [];
}
