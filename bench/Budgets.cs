using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>All budgets beside what is measured, one after the other, each in a process of its own.</summary>
static class Budgets
{
    const double GoalToMenu = 2;
    const double GoalToDriving = 2.5;
    const double GoalMegabytes = 500;

    static readonly string[] trials = ["drawing", "frames", "interface", "physics"];

    public static int Run()
    {
        int result = 0;
        foreach (string trial in trials)
        {
            using Process bench = Process.Start(
                Environment.ProcessPath!,
                Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet"
                    ? [typeof(Budgets).Assembly.Location, trial]
                    : [trial]
            );
            bench.WaitForExit();
            if (bench.ExitCode != 0)
                result = bench.ExitCode;
        }
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "play")))
            folder =
                Path.GetDirectoryName(folder)
                ?? throw new FileNotFoundException("There is no ./play above the benchmark");
        // The first start may have to build the game.
        Play(folder, "--help");
        Print(
            "start to the first menu, s",
            Play(folder, "--dev --seconds 0.02").Seconds,
            GoalToMenu
        );
        const string drive = "--level 1 --vehicle 1 --seconds ";
        Print("start to driving, s", Play(folder, drive + "0.02").Seconds, GoalToDriving);
        Print("memory while driving, MB", Play(folder, drive + "10").Megabytes, GoalMegabytes);
        return result;
    }

    /// <summary>How long the game ran, and the memory it held shortly before its end.</summary>
    static (double Seconds, double Megabytes) Play(string folder, string options)
    {
        string data = Directory.CreateTempSubdirectory("vostrane").FullName;
        long start = Stopwatch.GetTimestamp();
        using Process game = Process.Start(
            new ProcessStartInfo(
                Path.Combine(folder, "play"),
                $"--offscreen --data {data} {options}"
            )
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        // The game's log would drown the figures.
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        long bytes = 0;
        while (!game.WaitForExit(100))
        {
            game.Refresh();
            bytes = game.WorkingSet64 is > 0 and long now ? now : bytes;
        }
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        Directory.Delete(data, true);
        return game.ExitCode == 0
            ? (seconds, bytes / 1048576.0)
            : throw new InvalidOperationException($"./play {options} ended with {game.ExitCode}");
    }

    static void Print(string what, double value, double goal) =>
        Console.WriteLine(
            $"{what, -32}{value, 9:0.00}   goal {goal, 6:0.#}   x {value / goal:0.00}"
        );
}
