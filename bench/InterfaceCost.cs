using System.Numerics;
using Vostrane.Engine;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>What the driving screen costs a frame while its gauges move: milliseconds and garbage.</summary>
static class InterfaceCost
{
    const int Frames = 300;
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
        List<double> times = [];
        List<double> bytes = [];
        long before = 0;
        Renderer.Measure = (step, milliseconds) =>
        {
            if (step == "finish")
                before = GC.GetAllocatedBytesForCurrentThread();
            if (step != "interface")
                return;
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            times.Add(milliseconds);
        };
        for (int i = 0; i < Frames; i++)
        {
            dial.RotateNeedle(1000 + i * 18);
            (map.Place, map.Heading) = (new Vector2(300 + i * 0.2f, 500), i * 0.3f);
            speed.Content = $"{i / 3 % 40}<br><size=20>KM/H</size>";
            Loop.RunFrame(1 / 60f);
            Window.Present();
        }
        Renderer.Measure = null;
        Window.Close();
        Print("driving screen, ms a frame", Median(times), Milliseconds);
        Print("driving screen, bytes a frame", bytes[(Frames / 3)..].Average(), Bytes);
        return Limits.Result();
    }

    static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);

    static void Print(string what, double measured, float most) =>
        Console.WriteLine($"{what} {Limits.Check((float)measured, 0, most, "F2")}");
}
