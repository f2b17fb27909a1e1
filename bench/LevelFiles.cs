using System.Text;
using Vostrane.Game;

namespace Vostrane.Bench;

/// <summary>
/// Damages a level's file in thousands of ways, outside and within, and reads each: it must open or be refused with a word.
/// "level-files [COUNT]".
/// </summary>
static class LevelFiles
{
    const int Usual = 10_000;

    /// <summary>Every so many levels that open are also finished, with their roads and plants.</summary>
    const int Finished = 40;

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
        LevelFile level = new TerrainGenerator(new Landscape("Hills"), 1).Generate("Hills");
        byte[] file = LevelWriter.Write(level);
        Dictionary<string, byte[]> parts = LevelPackage.Unpack(file);
        (int opened, int refused, int failed) = (0, 0, 0);
        Parallel.For(
            0,
            count,
            new ParallelOptions { MaxDegreeOfParallelism = 3 },
            i =>
            {
                Random random = new(i);
                byte[] damaged = i % 4 == 0 ? Damage(file, random) : Within(parts, random);
                try
                {
                    LevelFile read = LevelFile.Read("Theirs", damaged);
                    LevelRules.Check(read);
                    if (Interlocked.Increment(ref opened) % Finished == 0)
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
            $"{count} damaged files: {opened} opened, {refused} refused, {failed} failed"
        );
        return failed == 0 ? 0 : 1;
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
