using System.Collections;

namespace Vostrane.Game;

/// <summary>A row of trucks on its way to a meeting: it drives past the drag strip, each truck behind the one before it, and parks there.</summary>
sealed class StripConvoy : Component
{
    static readonly string[] builds = ["Rivals/RaceMed1", "Rivals/RaceMed4", "Rivals/RaceMed7"];

    /// <summary>
    /// The trucks set off when the player is less than this many metres away. <see cref="Between"/> is the distance in metres
    /// from one truck to the next, <see cref="Way"/> the distance from their start to where they park.
    /// </summary>
    const float Near = 170;
    const float Between = 12;
    const float Way = 190;

    /// <summary>
    /// Metres that the invisible target of the first truck stays ahead of it. The larger the distance, the faster the trucks
    /// drive.
    /// </summary>
    const float Ahead = 45;

    GameObject? goal;
    DummySpawner? row;

    protected override void OnFirstFrame()
    {
        if (!MultiplayerManager.InRoom)
            StartRoutine(Come());
    }

    IEnumerator Come()
    {
        while (
            PlayerVehicle.Object is not { } player
            || !Session.IsFreeRoam()
            || Vector3.Distance(player.Position, Position) > Near
        )
            yield return Wait.Seconds(1);
        goal = new GameObject("Goal", Object) { LocalPosition = new Vector3(0, 0, Ahead) };
        DummySpawner spawner = new GameObject("Row", Object).Add<DummySpawner>();
        foreach ((int place, string name) in builds.Index())
        {
            VehiclePreset build = GarageManager.DeserializeStaticJsonPreset(
                Resources.Load<TextAsset>(name)!
            )!;
            VehicleFactory.ReadAhead([build]);
            while (!VehicleFactory.IsRead(build))
                yield return null;
            spawner.Object.LocalPosition = new Vector3(0, 0.3f, -place * Between);
            spawner.SpawnFollower(build, goal);
            yield return null;
        }
        row = spawner;
    }

    protected override void OnFrame()
    {
        if (row == null || row!.dummies[0].dummyVehicleInfo.Living() is not { } first)
            return;
        float gone = Object.InverseTransformPoint(first.Position).Z;
        goal!.LocalPosition = new Vector3(0, 0, gone + Ahead);
        if (gone < Way)
            return;
        foreach (DummyController truck in row.dummies)
            if (truck.dummyVehicleInfo.Living()?.Get<SimpleAICarController>() is { } driver)
                driver.EndRoute();
        row = null;
    }
}
