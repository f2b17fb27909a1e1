/*
 * Runs each trial by starting this same program again with the trial's name, then times whole
 * starts of the game through ./play. Play measures one start, Print takes the middle of several
 * and checks it against its limit. Run joins the trials' exit codes with the limits checked in
 * this process into one result.
 */
using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>All budgets beside what is measured, one after the other, each in a process of its own.</summary>
static class Budgets
{
    /// <summary>Seconds from the command.</summary>
    const float ToMenu = 2;
    const float ToDriving = 2.5f;

    /// <summary>How many starts the middle one is taken of.</summary>
    const int Starts = 5;

    static readonly string[] trials = ["drawing", "frames", "interface", "physics", "memory"];

    public static int Run()
    {
        int result = 0;
        // Under the dotnet host the process path is dotnet itself, so the assembly has to be its
        // first argument.
        foreach (string trial in trials)
        {
            using Process bench = Process.Start(
                Environment.ProcessPath!,
                Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet"
                    ? [typeof(Budgets).Assembly.Location, trial]
                    : [trial]
            );
            bench.WaitForExit();
            // A failed trial doesn't stop the others; of several failures the last one's code
            // stays.
            if (bench.ExitCode != 0)
                result = bench.ExitCode;
        }
        string folder = AppContext.BaseDirectory;
        // Climbs from the program's folder until one holds play; above the root GetDirectoryName
        // gives null, which ends the search.
        while (!File.Exists(Path.Combine(folder, "play")))
            folder =
                Path.GetDirectoryName(folder)
                ?? throw new FileNotFoundException("There is no ./play above the benchmark");
        // The first starts may have to build the game and its shaders.
        const string Drive = "--level 1 --vehicle 1";
        Play(folder, "");
        Play(folder, Drive);
        Print("start to the first menu, s", folder, "", ToMenu);
        Print("start to driving, s", folder, Drive, ToDriving);
        return Math.Max(result, Limits.Result());
    }

    static void Print(string what, string folder, string options, float most)
    {
        double[] passed = new double[Starts];
        for (int i = 0; i < Starts; i++)
            passed[i] = Play(folder, options);
        Array.Sort(passed);
        // With five starts index 2 is the middle: 1.8, 1.9, 2.1, 2.2 and 3.0 give 2.10 (1.80 to
        // 3.00).
        Console.WriteLine(
            $"{what} {Limits.Check((float)passed[Starts / 2], 0, most, "F2")} ({passed[0]:F2} to {passed[^1]:F2})"
        );
    }

    /// <summary>How many seconds pass until the player sees the first menu or his vehicle.</summary>
    static double Play(string folder, string options)
    {
        // A new data folder for each start, so that none finds what an earlier one saved.
        string data = Directory.CreateTempSubdirectory("vostrane").FullName;
        long start = Stopwatch.GetTimestamp();
        using Process game = Process.Start(
            new ProcessStartInfo(
                Path.Combine(folder, "play"),
                $"--offscreen --data {data} --dev --seconds 0.02 {options}"
            )
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        // Stays null if the game never reports that it is playable, which counts as a failure even
        // with exit code 0.
        double? seconds = null;
        DataReceivedEventHandler hear = (_, line) =>
        {
            if (line.Data?.Contains(Errand.Playable) == true)
                seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        };
        game.OutputDataReceived += hear;
        game.ErrorDataReceived += hear;
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        // Without a time limit this also waits until both outputs are read to their end, so
        // seconds is final below.
        game.WaitForExit();
        Directory.Delete(data, true);
        return game.ExitCode == 0 && seconds is { } passed
            ? passed
            : throw new InvalidOperationException($"./play {options} ended with {game.ExitCode}");
    }
}
