using System.Numerics;

namespace Vostrane.Bench;

/// <summary>
/// What the level editor's frames ask of the game's own thread in a level as full as one may be, while its land is shaped, painted
/// and planted. It has to keep up with a drive in the Forest, which "frames" measures in the same way.
/// </summary>
static class EditingCost
{
    const string DrawNothing = "GALLIUM_NOOP";

    const int Strokes = 6;
    const int StrokeFrames = 60;
    const int RestFrames = 90;

    /// <summary>Milliseconds that half the frames may take, as in a drive, and any single one.</summary>
    const float Usual = 4;
    const float Longest = 50;

    public static int Run()
    {
        if (Environment.GetEnvironmentVariable(DrawNothing) is null)
            return SecondRun.Start(["editing"], (DrawNothing, "1"), ("GALLIUM_THREAD", "0"));
        OpenGame.InWindow(1280, 720, "Editing");
        Loop.Draw += Renderer.Draw;
        Clock.IsStepped = false;
        Quality.askedQuality = 1;
        LevelFile level = new TerrainGenerator(new Landscape("Mountains"), 1).Generate("Full");
        // Flowers and grass want no room of their own, so they fill the level up to its limit.
        level.Areas.Add(level.Areas[0] with { Growth = "meadow", Pattern = "even", Density = 3 });
        LevelDraft.Open(level);
        Scenes.Load(LevelList.Editor);
        Until(static () => UIManager.GetInstance() is { Opening.firstMenuShown: true });
        int plants = LevelInfo.Current!.File.Scatter.Sum(static kind => kind.Pieces.Length);
        Console.WriteLine($"{plants} plants");
        LevelEditor editor = LevelEditor.Current!;
        for (int tool = 1; tool < 5; tool++)
        {
            if (tool == 3)
                continue;
            editor.Tool = editor.Tools[tool];
            Measure(editor.Tool.Name);
        }
        Window.Close();
        return Limits.Result();
    }

    static void Measure(string name)
    {
        List<double> during = [];
        List<double> after = [];
        for (int stroke = 0; stroke <= Strokes; stroke++)
        {
            // Code is compiled during the first stroke, which the packaged game has done beforehand.
            if (stroke == 1)
            {
                during.Clear();
                after.Clear();
            }
            for (int i = 0; i < StrokeFrames; i++)
                during.Add(
                    Frame(() =>
                    {
                        Input.MoveMouse(new Vector2(400 + 5 * i, 420 + 20 * stroke));
                        Input.SetMouse(0, true);
                    })
                );
            for (int i = 0; i < RestFrames; i++)
                after.Add(Frame(static () => Input.SetMouse(0, false)));
        }
        during.Sort();
        after.Sort();
        Console.WriteLine(
            $"{name}: half the frames of a stroke below {Limits.Check((float)during[during.Count / 2], 0, Usual)} ms, the longest {Limits.Check((float)during[^1], 0, Longest)}; "
                + $"after it below {Limits.Check((float)after[after.Count / 2], 0, Usual)} ms, the longest {Limits.Check((float)after[^1], 0, Longest)}"
        );
    }

    static double Frame(Action act)
    {
        Input.BeginFrame();
        double spent = FrameCost.Frame(act);
        // At the pace of play: the level is finished in the background meanwhile.
        Thread.Sleep(4);
        return spent;
    }

    static void Until(Func<bool> done)
    {
        while (!done())
            Frame(static () => { });
    }
}
