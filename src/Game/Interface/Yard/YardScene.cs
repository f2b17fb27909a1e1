/*
 * Builds the menu's camera, vehicle spawners and holiday decoration lists, and connects them to
 * each other. Furnish looks up named points in the level file, turns them into marker objects
 * under MenuGarageParent, and hands these to the components. A name without points gives null or
 * an empty array and no error, so a misspelt name shows only later, where the marker is used.
 */
namespace Vostrane.Game;

/// <summary>Adds places for vehicles, the camera and its fixed positions to the main menu's yard.</summary>
public static class YardScene
{
    public static void Furnish(LevelFile level)
    {
        GameObject parent = new("MenuGarageParent");
        GameObject pivot = new("GameCameraParent");
        // As a child of the pivot, 5 units behind it, the camera swings around the pivot when that
        // turns.
        GameObject camera = new("Camera Main", pivot)
        {
            Tag = "MainCamera",
            LocalPosition = new Vector3(0, 0, -5),
        };
        camera.Add<Camera>().Near = 0.2f;
        camera.Add<AudioListener>();
        MainMenuCameraController controller = camera.Add<MainMenuCameraController>();
        controller.CameraParent = pivot;
        controller.MainMenuPos = Place("MainMenuPos");
        controller.MainMenuPosSec = Place("MainMenuPosSec");
        controller.MapMenuPos = Place("MapMenuPos");
        controller.CarShowPos = Place("CarShowPos");
        controller.ftueCrawlOrRacePos = Place("ftueCrawlOrRacePos");
        MenuGarageCarSpawner spawner = parent.Add<MenuGarageCarSpawner>();
        spawner.spawnPositions = Places("spawnPositions");
        spawner.garagePosition = Place("garagePosition");
        spawner.dailySpawnPosition = Place("dailySpawnPosition");
        spawner.ftuePositionRace = Place("ftuePositionRace");
        spawner.ftuePositionCrawl = Place("ftuePositionCrawl");
        IntroFlight flight = camera.Add<IntroFlight>();
        flight.Enabled = false;
        // Calls Places again, so the flight gets markers separate from the spawner's, with the
        // race points before the crawl points.
        flight.around = [.. Places("ftuePositionRace"), .. Places("ftuePositionCrawl")];
        spawner.shopPosition = Place("shopPosition");
        spawner.cameraParent = pivot;
        spawner.camReturnPositions = Places("camReturnPositions");
        spawner.mmcc = controller;
        // Reads garagePosition and shopPosition, so both must be set before this.
        controller.halls =
        [
            Hall.Add("Workshop", spawner.garagePosition!, level, true),
            Hall.Add("ShowRoom", spawner.shopPosition!, level, false),
        ];
        new GameObject("WrapHandle", parent).Add<PRSReference>();
        MenuContext context = parent.Add<MenuContext>();
        (context.Yard, context.GameCameraParent) = (spawner, pivot);
        context.Show = parent.Add<CarShowSpawner>();
        context.Show.spawnPositions = Places("showPositions");
        context.WorldSpaceCanvas = new GameObject("WorldSpaceCanvas", parent);
        // Collects the objects that carry the tag now; the level's own must already exist.
        context.WinterHolidayAdditionals = [.. GameObject.FindAllByTag("WinterHoliday")];
        context.JulyHolidayAdditionals = [.. GameObject.FindAllByTag("JulyHoliday")];

        // Creates markers for all points of the name, though it returns only the first.
        GameObject? Place(string name) => Places(name).FirstOrDefault();

        // Three points under "spawnPositions" become spawnPositions0, spawnPositions1 and
        // spawnPositions2, in the file's order.
        GameObject[] Places(string name) =>
            level.Points.TryGetValue(name, out List<LevelPoint>? points)
                ? [.. points.Select((p, i) => Mark($"{name}{i}", p, parent))]
                : [];
    }

    static GameObject Mark(string name, LevelPoint point, GameObject parent) =>
        new(name, parent)
        {
            Position = point.Position,
            EulerAngles = new Vector3(point.Pitch, point.Heading, 0),
        };
}
