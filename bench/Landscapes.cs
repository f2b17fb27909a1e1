using System.Diagnostics;
using System.IO.Compression;
using System.Numerics;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Generates levels and draws their maps: <c>landscapes DIR [NAME] [SEED]</c>. With <c>--folder DIR2</c> the last one is also written as a level's
/// folder, which can be driven in like any other.
/// </summary>
static class Landscapes
{
    public static int Run(string[] words)
    {
        if (words is not [var folder, .. var rest])
        {
            Console.WriteLine("landscapes DIR [NAME] [SEED] [--folder DIR2]");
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
