using System.Collections;

namespace Vostrane.Game;

/// <summary>Shows the truck show's vehicles on their stands.</summary>
public sealed class CarShowSpawner : Component
{
    /// <summary>The stands on which the truck show's vehicles are placed, from left to right.</summary>
    public GameObject[] spawnPositions = [];

    /// <summary>Vehicles on the stands; a vehicle that can't be made leaves its stand empty.</summary>
    public List<GameObject?> spawnedShowCars { get; } = [];

    /// <summary>Pictures of the vehicles on the stands, shown in the menu's list from which the player chooses one of them.</summary>
    public List<Texture?> Pictures { get; } = [];

    bool Spawning =>
        spawnedShowCars.Exists(static car =>
            car.Living()?.Get<VehicleInfo>() is { spawning: true }
        );

    /// <summary>Replaces the vehicles on the stands. The coroutine ends when all new ones are loaded.</summary>
    public IEnumerator Spawn(List<ShowEntry> entries)
    {
        Despawn();
        // The removed vehicles disappear only at the end of this frame, so the new ones are created from the next frame on,
        // when the stands are empty.
        yield return null;
        VehicleFactory.ReadAhead(entries.Select(static entry => entry.Build));
        foreach ((ShowEntry entry, GameObject stand) in entries.Zip(spawnPositions))
        {
            spawnedShowCars.Add(MenuGarageCarSpawner.Stand(entry.Build, stand));
            yield return null;
        }
        while (Spawning)
            yield return null;
        foreach (GameObject? car in spawnedShowCars)
        {
            Pictures.Add(
                car != null && Window.IsOpen
                    ? MenuGarageCarSpawner.Portrait(car!, Vector3.Dot(car!.Right, Sky.ToSun) > 0)
                    : null
            );
            yield return null;
        }
    }

    public void Despawn()
    {
        foreach (GameObject? car in spawnedShowCars)
            GameObject.Destroy(car);
        spawnedShowCars.Clear();
        Pictures.Clear();
    }
}
