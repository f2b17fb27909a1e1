using System.Diagnostics;
using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// What the driving screen adds to a frame while its gauges move: milliseconds and garbage. Frames with and without it take turns:
/// to halt the driver before and after it would cost more than the screen does.
/// </summary>
static class InterfaceCost
{
    const int Frames = 3000;

    /// <summary>Until the code is compiled as well as it soon is in the game.</summary>
    const int WarmUp = 200;

    /// <summary>Frames until the screen comes or goes.</summary>
    const int Turn = 20;

    /// <summary>The first frames of a turn lay the screen out, and show what was begun before.</summary>
    const int Settling = 5;

    const float Milliseconds = 1;
    const float Bytes = 1024;

    public static int Run()
    {
        Window.Open(1280, 720, "Interface", true);
        NativeManager.isUnsaved = true;
        Managers.Create();
        UIManager ui = UIManager.Instance!;
        new GameObject("Camera").Add<Camera>();
        Loop.Draw += Renderer.Draw;
        Loop.RunFrame(1 / 60f);
        ui.ShowMenuEnum(UIManager.MenusEnum.InGameUI);
        GameObject screen = ui.Menus[(int)UIManager.MenusEnum.InGameUI]!;
        TachometerManager dial = screen.GetInChildren<TachometerManager>()!;
        Text speed = dial.Object.GetInChildren<Text>()!;
        dial.Init(6500);
        // Who drives by keys sees no pedals.
        screen.Find("Hands")!.Active = false;
        MapView map = screen.GetInChildren<MapView>()!;
        map.Map = new ImageTexture(768, 768);
        // As many as a level has missions; half of them are near.
        for (int i = 0; i < 24; i++)
            map.Signs.Add(
                new MapSign(new Vector2(240 + 10 * i, 460 + i % 5 * 20), "flag", Color.White)
            );
        List<double>[] times =
        [
            [],
            [],
        ];
        List<double> added = [];
        List<double>[] bytes =
        [
            [],
            [],
        ];
        for (int i = 0; i < Frames; i++)
        {
            int shown = i / Turn % 2;
            screen.Active = shown == 1;
            dial.RotateNeedle(1000 + i % 300 * 18);
            (map.Place, map.Heading) = (new Vector2(300 + i * 0.2f, 500), i * 0.3f);
            speed.Content = $"{i / 3 % 40}<br><size=20>KM/H</size>";
            long begun = Stopwatch.GetTimestamp();
            long before = GC.GetAllocatedBytesForCurrentThread();
            Loop.RunFrame(1 / 60f);
            Window.Present();
            if (i < WarmUp || i % Turn < Settling)
                continue;
            bytes[shown].Add(GC.GetAllocatedBytesForCurrentThread() - before);
            times[shown].Add(Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            if (shown == 0 || i % Turn < Turn - 1)
                continue;
            // Turn against turn: over seconds the machine's own speed changes by more.
            added.Add(times[1].Average() - times[0].Average());
            times[0].Clear();
            times[1].Clear();
        }
        Window.Close();
        Print("driving screen, ms a frame", Median(added), Milliseconds);
        Print("driving screen, bytes a frame", bytes[1].Average() - bytes[0].Average(), Bytes);
        return Limits.Result();
    }

    static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);

    static void Print(string what, double measured, float most) =>
        Console.WriteLine($"{what} {Limits.Check((float)measured, 0, most, "F2")}");
}
