using System.Collections;

namespace Vostrane.Game;

/// <summary>Vehicle on show beside the start of a drag strip.</summary>
sealed class StripGuest : Component
{
    const string Build = "Daily/Redkite";

    protected override void OnFirstFrame()
    {
        if (!MultiplayerManager.InRoom && StartGame.Current is { } level)
            StartRoutine(Come(level));
    }

    IEnumerator Come(StartGame level)
    {
        VehiclePreset build = GarageManager.DeserializeStaticJsonPreset(
            Resources.Load<TextAsset>(Build)!
        )!;
        VehicleFactory.ReadAhead([build]);
        // Waits until the player's own vehicle has been created, and the files of the show vehicle have been read.
        while (PlayerVehicle.Object == null || !VehicleFactory.IsRead(build))
            yield return null;
        DummySpawner spawner = level.Object.GetOrAdd<DummySpawner>();
        // The spawner always creates vehicles at the position of the <c>level</c> object, so that is moved here for a moment.
        (Vector3 place, Quaternion turn) = (level.Position, level.Object.Rotation);
        level.Object.SetPose(Position, Object.Rotation);
        spawner.SpawnFromPreset(build);
        level.Object.SetPose(place, turn);
        if (spawner.dummies[^1].dummyVehicleInfo.Living() is not { } guest)
            yield break;
        guest.EnableDriver(false);
        while (guest != null && guest.spawning)
            yield return null;
        if (guest == null)
            yield break;
        // A vehicle turns and releases its brakes while it is created, so its heading and handbrake are set again a second
        // later.
        yield return Wait.Seconds(1);
        if (guest == null)
            yield break;
        guest.Object.SetPose(Position + new Vector3(0, 0.1f, 0), Object.Rotation);
        spawner.RefreshControls();
        // The handbrake makes the vehicle count as parked: on sand even locked wheels would creep.
        spawner.dummies[^1].dummyController!.PullHandbrake(1);
    }
}
