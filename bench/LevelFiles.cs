using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using System.Text;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Damages a level's file in thousands of ways, outside and within, and reads each: it must open or be refused with a word.
/// Some that open are also driven in. "level-files [COUNT]".
/// </summary>
static class LevelFiles
{
    const int Usual = 10_000;

    /// <summary>Every so many levels that open are also finished, with their roads and plants.</summary>
    const int Finished = 100;

    /// <summary>Number of levels that are loaded as a drive, and frames for which each runs.</summary>
    const int Driven = 12;
    const int Frames = 30;

    static readonly string[] nasty =
    [
        "NaN",
        "1e38",
        "-1e38",
        "-1",
        "0",
        "4294967296",
        "../../save",
        "[place]",
        "[plants]",
        "[road dirt 9]",
        "=",
        "",
    ];

    public static int Run(string[] words)
    {
        int count = words is [var n] && int.TryParse(n, out int wanted) ? wanted : Usual;
        byte[] file = LevelWriter.Write(Sample());
        Dictionary<string, byte[]> parts = LevelPackage.Unpack(file);
        (int opened, int refused, int failed) = (0, 0, 0);
        ConcurrentQueue<LevelFile> toDrive = [];
        Stopwatch watch = Stopwatch.StartNew();
        Parallel.For(
            0,
            count,
            new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
            i =>
            {
                Random random = new(i);
                byte[] damaged = i % 4 == 0 ? Damage(file, random) : Within(parts, random);
                try
                {
                    LevelFile read = LevelFile.Read("Theirs", damaged);
                    LevelRules.Check(read);
                    if (Interlocked.Increment(ref opened) % Finished != 0)
                        return;
                    if (toDrive.Count < Driven)
                        toDrive.Enqueue(read.Copy());
                    LevelLand.Finish(read);
                }
                catch (InvalidDataException)
                {
                    Interlocked.Increment(ref refused);
                }
                catch (Exception error)
                {
                    if (Interlocked.Increment(ref failed) < 10)
                        Console.WriteLine($"{i}: {error}");
                }
            }
        );
        Console.WriteLine(
            $"{count} damaged files in {watch.Elapsed.TotalSeconds:0} s: {opened} opened, {refused} refused, {failed} failed"
        );
        foreach (LevelFile level in toDrive)
            Drive(level);
        Console.WriteLine($"{toDrive.Count} of them driven in");
        return failed == 0 ? 0 : 1;
    }

    /// <summary>
    /// A level with something of everything. Its ground is flat, because flat ground is packed and unpacked in a tenth of the time.
    /// </summary>
    static LevelFile Sample()
    {
        LevelFile level = new TerrainGenerator(new Landscape("Hills"), 1).Generate("Hills");
        level.Heights = new GroundHeights(level.HeightSide);
        foreach (LayerWeights layer in level.Surfaces)
            for (int i = 0; i < level.SurfaceSide * level.SurfaceSide; i++)
                layer[i] = layer == level.Surfaces[0] ? byte.MaxValue : (byte)0;
        Vector3 middle = new(level.Size / 2, 0, level.Size / 2);
        level.Places.Add(new LevelPlace("Props/ParkedWagon", middle, 30, 1, []));
        level.Scatter.Add(
            new ScatterKind("Nature/Spruce", [new(middle, 20, 1), new(default, 0, 1)])
        );
        level.Zones.Add(new LevelVolume("finish", middle, new Vector3(11, 6, 3), 0, []));
        return level;
    }

    static void Drive(LevelFile level)
    {
        LevelList.Choose(new PlayersLevel(LevelId.Draft, level));
        ProvingGround.Open(LevelList.EditorTrial);
        for (int i = 0; i < Frames; i++)
            Loop.RunFrame(ProvingGround.Frame);
    }

    /// <summary>The same file with some bytes changed, or cut off.</summary>
    static byte[] Damage(byte[] whole, Random random)
    {
        byte[] damaged = random.Next(4) == 0 ? whole[..random.Next(whole.Length)] : [.. whole];
        for (int i = random.Next(1, 6); i > 0 && damaged.Length > 0; i--)
            damaged[
                random.Next(Math.Min(damaged.Length, random.Next(2) == 0 ? 64 : int.MaxValue))
            ] = (byte)random.Next(256);
        return damaged;
    }

    /// <summary>A file that is packed without a fault, but one of whose parts is damaged.</summary>
    static byte[] Within(Dictionary<string, byte[]> parts, Random random)
    {
        Dictionary<string, byte[]> some = new(parts);
        string name = random.Next(3) == 0 ? parts.Keys.ElementAt(random.Next(4)) : "level.txt";
        some[name] =
            name == "level.txt" ? Scribble(parts[name], random) : Damage(parts[name], random);
        return LevelPackage.Pack(some);
    }

    /// <summary>A text with words replaced, doubled or taken out.</summary>
    static byte[] Scribble(byte[] text, Random random)
    {
        List<string> words = [.. Encoding.UTF8.GetString(text).Split(' ')];
        for (int i = random.Next(1, 5); i > 0; i--)
        {
            int at = random.Next(words.Count);
            if (random.Next(3) == 0)
                words[at] = words[random.Next(words.Count)];
            else
                words[at] = nasty[random.Next(nasty.Length)];
        }
        return Encoding.UTF8.GetBytes(string.Join(' ', words));
    }
}
