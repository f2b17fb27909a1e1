/*
 * Loads levels 1 and 2 by turns, with the menu after each, and prints the managed heap and the
 * working set once per round. A kept figure that climbs from row to row points to something that
 * outlives its scene.
 */
namespace Vostrane.Bench;

/// <summary>From the yard to a level and back, again and again: what stays in memory afterwards.</summary>
static class Rounds
{
    const int Count = 20;

    public static int Run()
    {
        OpenGame.InWindow(640, 360, "Rounds");
        Loop.Draw += Renderer.Draw;
        for (int i = 0; i <= Count; i++)
        {
            Go(LevelList.BuildIndexOf(1 + i % 2));
            Go(LevelList.Menu);
            // Finalizers let go of further objects, which the second collection then takes.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            GC.Collect();
            Console.WriteLine(
                $"{i, 3}  {GC.GetTotalMemory(true) >> 20, 5} MB kept  {Environment.WorkingSet >> 20, 5} MB in all"
            );
        }
        Window.Close();
        return 0;
    }

    static void Go(int scene)
    {
        VehicleSpawner.presetForNextLevel = new VehiclePreset(1);
        GameStateManager.Instance.LoadSceneConservatively(scene);
        do Loop.RunFrame(1 / 60f);
        while (GameStateManager.Instance.IsLoading);
        for (int i = 0; i < 90; i++)
            Loop.RunFrame(1 / 60f);
    }
}
