using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Crate of firework rockets in a derby, or beside a mission's way. It gives cover until its fuse is lit; then it soon goes off,
/// and hurts whoever is near. A vehicle that drives into the burning crate sets it off at once.
/// </summary>
public sealed class RocketCrate : BaseComponent, ITriggerEnter
{
    /// <summary>Seconds for which the fuse burns, so that everybody can get away.</summary>
    [LevelValue]
    public float burning = 3.5f;

    /// <summary>How many checkpoints of the mission the player must have reached before the time to the fuse counts.</summary>
    [LevelValue]
    int checkpoints = 0;

    /// <summary>The lap of a race from which they count.</summary>
    [LevelValue]
    int lap = 0;

    /// <summary>Metres that the blast reaches. What it does to a vehicle decreases to nothing over this distance.</summary>
    const float Reach = 10;

    /// <summary>Hit points that the blast costs right beside the crate, and the speed upwards and away in metres a second.</summary>
    const float Harm = 45;
    const float Lift = 11;
    const float Push = 6;

    protected override void OnEnabled() => StartRoutine(Burn());

    bool IsLap =>
        lap == 0
        || AICarCollection.Current.Living()?.raceManager.Living() is { } race
            && race.playerLap >= lap;

    IEnumerator Burn()
    {
        while (
            checkpoints + lap > 0
            && MissionController.Current is { activatedMission: { } mission }
            && (mission.checkNo < checkpoints || !IsLap)
        )
            yield return null;
        yield return Wait.Seconds(Get<TriggerEnabler>() is { } cover ? cover.timeToEnable : 0);
        EngineEffects.Fuse(Object);
        AudioOneShotManager.PlayOneShot(SoundController.Shared.nitrousClip, Object, 1, 1.4f);
        yield return Wait.Seconds(burning);
        GoOff();
    }

    public void OnTriggerEnter(Collider other)
    {
        if (other.Body.Living()?.Get<VehicleInfo>() is not null)
            GoOff();
    }

    void GoOff()
    {
        Vector3 place = Position;
        EngineEffects.Explode(new GameObject("Blast") { Position = place + Vector3.UnitY });
        EngineEffects.Rockets(place);
        IEnumerable<GameObject?> rivals = AICarCollection.Current.Living()?.cars ?? [];
        foreach (GameObject? car in rivals.Append(PlayerVehicle.Object).Distinct())
            if (car.Living() is { } vehicle)
                Strike(vehicle, vehicle.Position - place);
        GameObject.Destroy(Object);
    }

    static void Strike(GameObject vehicle, Vector3 way)
    {
        float force = 1 - way.Length() / Reach;
        if (force <= 0)
            return;
        // Lifts the cap on the vehicle's speed, which would take the jolt away again.
        vehicle.Get<VehicleInfo>()!.ignoreCapper = true;
        vehicle.Get<RigidBody>()!.Velocity +=
            force * (Lift * Vector3.UnitY + Push * Maths.Normal(way with { Y = 0 }));
        if (vehicle == PlayerVehicle.Object)
            PlayerVehicle.Run?.modHp(-force * Harm);
        else
            vehicle.Get<CarController>()?.ModHp(-force * Harm);
    }
}
