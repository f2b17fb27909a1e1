namespace Vostrane.Bench;

/// <summary>
/// Anonymous memory (RssAnon) while driving. The player owns six vehicles and visits all levels in turn. Without a graphics
/// card it includes what would otherwise lie in the card's memory.
/// </summary>
static class MemoryTrial
{
    const int Seconds = 6;
    const float Megabytes = 450;

    /// <summary>"LEVEL...", or all.</summary>
    public static int Run(string[] words)
    {
        OpenGame.InWindow(1280, 720, "Memory");
        Quality.askedQuality = 1;
        Tour.Begin();
        int[] levels = words.Length > 0 ? [.. words.Select(int.Parse)] : [1, 2, 3, 4, 5, 6, 7, 8];
        for (int i = 0; i < levels.Length; i++)
        {
            Tour.Choose(i);
            Tour.Go(LevelList.BuildIndexOf(levels[i]));
            long most = 0;
            Tour.Drive(Seconds, _ => most = Math.Max(most, Anonymous() >> 10));
            Print(LevelInfo.Current!.File!.Name, Limits.Check(most, 0, Megabytes, "F0"));
            Tour.Go(LevelList.Menu);
            Console.WriteLine(
                $"  in the yard after it {GC.GetTotalMemory(true) >> 20} MB .NET objects"
            );
        }
        Sound.Close();
        Window.Close();
        return Limits.Result();
    }

    static void Print(string where, string most) =>
        Console.WriteLine(
            $"{where, -12}{most, 20} MB anonymous, of them {GC.GetTotalMemory(false) >> 20} MB .NET objects"
        );

    /// <summary>
    /// Kilobytes of the process's anonymous memory that are in RAM: all it has allocated, without files and without memory that
    /// it shares. Only Linux tells.
    /// </summary>
    static long Anonymous() =>
        long.Parse(
            File.ReadLines("/proc/self/status")
                .First(static line => line.StartsWith("RssAnon:"))
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)[1]
        );
}
