using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>What the pages of the truck show cost to draw, compared with the yard in which it stands.</summary>
static class ShowCost
{
    const int Rounds = 3;
    const int Frames = 20;

    /// <summary>The most that a page may cost, as a share of the yard.</summary>
    const float Most = 1.1f;

    public static int Run()
    {
        Window.Open(1280, 720, "Show", true);
        OpenGame.WithoutPicture();
        Quality.askedQuality = 1;
        Keys.Load();
        Tour.Begin();
        UIManager ui = UIManager.Instance!;
        double yard = Measure();
        double entrance = Measure(ui.ShowVisit.Enter, UIManager.MenusEnum.CarShowMode);
        double trucks = Measure(
            () => ui.ShowVisit.Look(CarShowMode.CurrentLatest),
            UIManager.MenusEnum.CarShow
        );
        Console.WriteLine(
            $"processor time of a frame: yard {yard:F0} ms; the show's entrance {Limits.Check((float)(entrance / yard), 0, Most, "F2")} and its trucks {Limits.Check((float)(trucks / yard), 0, Most, "F2")} of that"
        );
        Window.Close();
        return Limits.Result();

        double Measure(Action? open = null, UIManager.MenusEnum menu = UIManager.MenusEnum.MainMenu)
        {
            open?.Invoke();
            for (int i = 0; i < 600 && (ui.darkening || ui.currentMenu != (int)menu); i++)
                Frame();
            if (ui.currentMenu != (int)menu)
                return double.NaN;
            Tour.Stay(2);
            // All threads count, because the processor draws; the quietest round is the least disturbed by others.
            return Enumerable.Range(0, Rounds).Min(_ => Round());
        }
    }

    static double Round()
    {
        TimeSpan before = Process.GetCurrentProcess().TotalProcessorTime;
        for (int i = 0; i < Frames; i++)
            Frame();
        return (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds / Frames;
    }

    static void Frame()
    {
        Loop.RunFrame(ProvingGround.Frame);
        Window.Present();
    }
}
