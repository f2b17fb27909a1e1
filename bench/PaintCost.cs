using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What a frame costs in the workshop while a truck wears many wraps: with all at rest, and while one is dragged over the paint.</summary>
static class PaintCost
{
    const int Layers = 26;
    const int Frames = 120;

    /// <summary>Milliseconds that dragging may add.</summary>
    const float Added = 4;

    public static int Run()
    {
        OpenGame.InWindow(1280, 720, "Paint");
        Loop.Draw += Renderer.Draw;
        Scenes.Load(LevelList.Menu);
        UIManager ui = UIManager.Instance!;
        while (!ui.Opening.firstMenuShown)
            Frame();
        GarageManager.Instance.GetActiveVehiclePreset().auxValues[AuxIndex.WrapLayerLimit] = Layers;
        ui.YardWalk.EnterWorkshop();
        for (int i = 0; i < 120; i++)
            Frame();
        ui.ShowMenuEnum(UIManager.MenusEnum.ColorModal);
        WrapManager wraps = GameObject.FindFirst<WrapManager>(true)!;
        wraps.SetWrapMode(true);
        for (int i = 0; i < Layers; i++)
        {
            wraps.wrapLayerSelector.AddLayer(i % 4, i % 3);
            Frame();
        }
        for (int i = 0; i < 60; i++)
            Frame();
        Vector3 middle = Camera.Main!.WorldToScreen(ui.Viewpoint.wrapHitPos);
        Vector2 hand = new(middle.X, middle.Y);
        Vector3 before = ui.Viewpoint.wrapHitPos;
        double still = Median(static _ => { });
        Frame(() => Input.MoveMouse(hand));
        Frame(() => Input.SetMouse(0, true));
        double dragged = Median(i =>
            Input.MoveMouse(
                hand + 60 * new Vector2(MathF.Sin(i * 0.1f), 0.3f * MathF.Cos(i * 0.1f))
            )
        );
        Frame(static () => Input.SetMouse(0, false));
        for (int i = 0; i < 60; i++)
            Frame();
        bool moved = Vector3.Distance(before, ui.Viewpoint.wrapHitPos) > 0.01f;
        Window.Close();
        Console.WriteLine($"{Layers} wraps at rest, ms a frame {still:F2}");
        Console.WriteLine(
            $"one of them dragged adds, ms {Limits.Check((float)(dragged - still), -Added, Added, "F2")}"
        );
        if (!moved)
            Console.WriteLine("The wrap in hand didn't move.");
        return moved ? Limits.Result() : 1;
    }

    static double Median(Action<int> act)
    {
        List<double> times = [];
        for (int i = 0; i < Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Frame(() => act(i));
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        return times.Order().ElementAt(Frames / 2);
    }

    static void Frame(Action? act = null)
    {
        Window.Poll();
        act?.Invoke();
        Loop.RunFrame(1 / 60f);
        Window.Present();
    }
}
