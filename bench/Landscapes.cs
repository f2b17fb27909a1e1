using System.Diagnostics;
using System.IO.Compression;
using System.Numerics;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Generates levels and draws their maps: <c>landscapes DIR [NAME] [SEED]</c>. With DIR the folder <c>levels</c> of a data folder, the game's
/// editor opens them. With <c>--folder DIR2</c> the last one is also written as a level's
/// folder, which can be driven in like any other. <c>landscapes cross [NAME] [SEED...]</c> drives along all roads of new levels instead.
/// </summary>
static class Landscapes
{
    /// <summary>A stock truck that players begin with.</summary>
    const int TestTruck = 1;
    const float TestSpeed = 36;

    public static int Run(string[] words)
    {
        if (words is ["cross", .. var which])
            return Cross(which);
        if (words is not [var folder, .. var rest])
        {
            Console.WriteLine("landscapes DIR [NAME] [SEED] [--folder DIR2]");
            Console.WriteLine("landscapes cross [NAME...] [SEED...]");
            return 1;
        }
        Directory.CreateDirectory(folder);
        int seed = rest.Select(static w => int.TryParse(w, out int n) ? n : 0).Append(1).Max();
        foreach (
            string name in Landscape.All.Where(name =>
                !rest.Any(Landscape.All.Contains) || rest.Contains(name)
            )
        )
        {
            Stopwatch watch = Stopwatch.StartNew();
            LevelFile level = new TerrainGenerator(new Landscape(name), seed).Generate(name);
            double made = watch.Elapsed.TotalSeconds;
            byte[] package = LevelWriter.Write(level);
            File.WriteAllBytes(Path.Combine(folder, $"{name}{seed}"), package);
            double written = watch.Elapsed.TotalSeconds;
            level = LevelFile.Read(name, package);
            double read = watch.Elapsed.TotalSeconds;
            LevelLand.Finish(level);
            double finished = watch.Elapsed.TotalSeconds;
            Console.WriteLine(
                $"{name} {seed}: made {made:f1} s, written {written - made:f1} s, read {read - written:f1} s, finished {finished - read:f1} s, "
                    + $"{package.Length / 1e6:f1} MB, {level.Scatter.Sum(static kind => kind.Pieces.Length)} plants"
            );
            foreach (string problem in level.Problems)
                Console.WriteLine(problem);
            LevelMap.Draw(level, 1024).Save(Path.Combine(folder, $"{name}{seed}.png"));
            int at = Array.IndexOf(rest, "--folder");
            if (at >= 0)
                WriteFolder(level, rest[at + 1]);
        }
        return 0;
    }

    /// <summary>Drives along every road of five new levels of each landscape. None may hold the truck up.</summary>
    static int Cross(string[] words)
    {
        int[] seeds = [.. words.Where(static w => int.TryParse(w, out _)).Select(int.Parse)];
        if (seeds.Length == 0)
            seeds = [1, 2, 3, 4, 5];
        foreach (string name in Landscape.All)
        foreach (int seed in seeds)
        {
            if (words.Any(Landscape.All.Contains) && !words.Contains(name))
                continue;
            LevelFile level = new TerrainGenerator(new Landscape(name), seed).Generate(name);
            LevelList.Choose(new PlayersLevel(LevelId.Draft, level));
            ProvingGround.Open(LevelList.EditorTrial);
            Console.WriteLine($"{name} {seed}");
            RoadTrials.DriveAll(TestTruck, TestSpeed);
        }
        return Limits.Result();
    }

    /// <summary>Writes the finished ground, so that the folder needs no rules carried out.</summary>
    static void WriteFolder(LevelFile level, string folder)
    {
        level.Roads.Clear();
        level.Areas.Clear();
        Directory.CreateDirectory(folder);
        foreach ((string part, byte[] data) in LevelPackage.Unpack(LevelWriter.Write(level)))
            File.WriteAllBytes(
                Path.Combine(folder, part),
                part.EndsWith(".txt") ? data : Zlib.Compress(data, CompressionLevel.Fastest)
            );
    }
}
