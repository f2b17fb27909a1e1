using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// Builds the packages for players and starts them: both have to draw the same picture of the Forest. The Windows one needs wine
/// and a display (Xvfb does); without them it is only built.
/// </summary>
static class Packages
{
    /// <summary>The mean difference of two pictures' colours, 0 to 255. Different drivers don't round alike.</summary>
    const float MostDifference = 6;

    static readonly string root = Path.GetDirectoryName(Resources.Folder)!;

    /// <summary>"built" takes the packages that are there already.</summary>
    public static int Run(string[] words)
    {
        bool isBuilt = words.Contains("built");
        string scratch = Directory.CreateTempSubdirectory("packages").FullName;
        ImageTexture? here = Try("linux-x64", "Vostrane", "", isBuilt, scratch);
        ImageTexture? there = null;
        if (Finds("wine") && Environment.GetEnvironmentVariable("DISPLAY") is not null)
            there = Try("win-x64", "Vostrane.exe", "wine", isBuilt, scratch);
        else
        {
            if (!isBuilt)
                Build("win-x64");
            Console.WriteLine("win-x64: built, not started: that takes wine and a display");
        }
        if (here is not null && there is not null)
            Console.WriteLine(
                $"their pictures differ by {Limits.Check(Difference(here, there), 0, MostDifference)} of 255"
            );
        Directory.Delete(scratch, true);
        return Limits.Result();
    }

    static bool Finds(string program) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "")
            .Split(Path.PathSeparator)
            .Any(folder => File.Exists(Path.Combine(folder, program)));

    /// <summary>Starts a package and returns what it drew, or null.</summary>
    static ImageTexture? Try(
        string kind,
        string program,
        string runner,
        bool isBuilt,
        string scratch
    )
    {
        string folder = Path.Combine(root, "out", $"Vostrane-{kind}");
        if (!isBuilt && !Build(kind))
            return null;
        string picture = $"{kind}.png";
        string executable = Path.Combine(folder, program);
        List<string> words =
        [
            .. runner == "" ? new[] { executable } : [runner, executable],
            .. "--level 1 --size 640x360 --fast --seconds 3 --data data --picture".Split(' '),
            $"{picture}@2",
        ];
        // wine has no driver that draws without a window.
        if (runner == "")
            words.Add("--offscreen");
        long begun = Stopwatch.GetTimestamp();
        int result = Start(words, scratch, ("WINEPREFIX", Path.Combine(scratch, "wine")));
        string file = Path.Combine(scratch, picture);
        Console.WriteLine(
            $"{kind}: ended with {Limits.Check(result, 0, 0, "F0")} after {Stopwatch.GetElapsedTime(begun).TotalSeconds:F0} s, {(File.Exists(file) ? "with" : Limits.Unmeasured("without"))} a picture"
        );
        if (!File.Exists(file))
            return null;
        File.Copy(file, Path.Combine(root, "out", picture), true);
        return ImageTexture.Read(file);
    }

    static bool Build(string kind)
    {
        int result = Start([Path.Combine(root, "play"), "--package", kind], root);
        string folder = Path.Combine(root, "out", $"Vostrane-{kind}");
        long size = Directory.Exists(folder)
            ? new DirectoryInfo(folder)
                .EnumerateFiles("*", SearchOption.AllDirectories)
                .Sum(static f => f.Length)
            : 0;
        Console.WriteLine(
            $"{kind}: build ended with {Limits.Check(result, 0, 0, "F0")}, {size >> 20} MB"
        );
        return result == 0;
    }

    static int Start(
        List<string> words,
        string folder,
        params (string Name, string Value)[] environment
    )
    {
        ProcessStartInfo start = new(words[0], words.Skip(1)) { WorkingDirectory = folder };
        start.Environment["WINEDEBUG"] = "-all";
        // Else it asks for a browser that the game never needs.
        start.Environment["WINEDLLOVERRIDES"] = "mshtml=";
        start.Environment["SDL_AUDIO_DRIVER"] = "dummy";
        foreach ((string name, string value) in environment)
            start.Environment[name] = value;
        using Process process = Process.Start(start)!;
        process.WaitForExit();
        return process.ExitCode;
    }

    static float Difference(ImageTexture a, ImageTexture b)
    {
        if ((a.Width, a.Height) != (b.Width, b.Height))
            return 255;
        long sum = 0;
        for (int i = 0; i < a.Pixels.Length; i++)
            sum += Math.Abs(a.Pixels[i] - b.Pixels[i]);
        return sum / (float)a.Pixels.Length;
    }
}
