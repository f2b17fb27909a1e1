/*
 * Starts the running executable again as a saving game, interferes with that process or its files,
 * and compares what a later start finds with what should have survived. Play runs such a game to
 * its end and returns its last line, which Check holds against an expected text, notices to the
 * player included. The trials work in folders below one temporary root, which Run deletes at the
 * end. Those that kill and damage run four at a time, so the shared counters change through
 * Interlocked.
 */
using System.Diagnostics;

namespace Vostrane.Bench;

/// <summary>
/// Does to saves what happens to them in the world, with real processes and real files, and says what a player would
/// have lost. Each game that plays a part is a process of its own: see <see cref="SaveGame"/>.
/// </summary>
static class SaveTrials
{
    static readonly string root = Directory.CreateTempSubdirectory("vostrane-saves").FullName;
    static int tried;
    static int lost;

    public static int Run()
    {
        try
        {
            Kill(100);
            Damage();
            NoRoom();
            ReadOnly();
            SecondGame();
            // The 60 are the 20 vehicles that a new folder starts with and 40 that MeasureSaves
            // adds. The time is the median of 100 saves; it is printed but not judged.
            Console.WriteLine(
                $"a save of 60 vehicles with 10 wrap layers each holds up a frame for {Play("cost", Folder("cost"))}"
            );
        }
        finally
        {
            Directory.Delete(root, true);
        }
        Console.WriteLine($"{tried} trials, {lost} losses");
        return lost == 0 ? 0 : 1;
    }

    static string Folder(string name) => Path.Combine(root, name);

    static Process Start(params string[] arguments)
    {
        ProcessStartInfo start = new(Environment.ProcessPath!, ["save-game", .. arguments])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        Process game = Process.Start(start)!;
        // Its log is not read, but has to go somewhere.
        game.ErrorDataReceived += (_, _) => { };
        // A redirected pipe that nobody empties fills up, and the game would then hang on its next
        // log line.
        game.BeginErrorReadLine();
        return game;
    }

    /// <summary>Plays to the end and answers the last line: what the game has, or its parting words.</summary>
    static string Play(params string[] arguments)
    {
        using Process game = Start(arguments);
        // Reading comes before waiting: a game that fills the pipe would wait for its reader while
        // this waits for the game.
        string output = game.StandardOutput.ReadToEnd().Trim();
        game.WaitForExit();
        // A refused game has printed its reason, so its last line counts as an answer. Any other
        // failure becomes a text that equals no described state.
        return game.ExitCode is 0 or SaveGame.Refused
            ? output.Split('\n')[^1]
            : $"exit code {game.ExitCode}";
    }

    static void Check(string what, string expected, string found)
    {
        Interlocked.Increment(ref tried);
        if (expected == found)
            return;
        Interlocked.Increment(ref lost);
        Console.WriteLine($"LOST {what}: expected \"{expected}\", found \"{found}\"");
    }

    /// <summary>Ends the game at any moment while it saves without a pause.</summary>
    static void Kill(int times)
    {
        int furthest = 0;
        Parallel.For(
            0,
            times,
            new() { MaxDegreeOfParallelism = 4 },
            time =>
            {
                string folder = Folder($"kill{time % 4}-{time}");
                Play("play", folder, "1");
                int safe = 0;
                using (Process game = Start("play-on", folder))
                {
                    Stopwatch clock = Stopwatch.StartNew();
                    // The game prints a score once FinishSaves has returned, so this is the newest
                    // state it has vouched for. The null line that ends the output does not parse
                    // and changes nothing.
                    game.OutputDataReceived += (_, line) =>
                        safe = int.TryParse(line.Data, out int score) ? score : safe;
                    game.BeginOutputReadLine();
                    // Waiting for the first score, 20 seconds at most, puts the kill into the
                    // saving and not into the start of the game.
                    while (safe == 0 && clock.ElapsedMilliseconds < 20000)
                        Thread.Sleep(1);
                    // The trial number as seed asks for the same delay in every run. The spin
                    // moves the kill between the steps of the sleep.
                    Thread.Sleep(new Random(time).Next(200));
                    Thread.SpinWait(new Random(time).Next(20000));
                    game.Kill();
                    // The dying game may still hold the folder, and "look" would be refused.
                    // Waiting also lets its last printed lines arrive, so that the safe score is
                    // final.
                    game.WaitForExit();
                }
                string found = Play("look", folder);
                _ = int.TryParse(found.Split(' ')[0], out int score);
                // Saves after the last printed score may or may not have reached the disk. With 6
                // vouched for, "8 8 8" passes, "5 5 5" is a loss, and "8 7 8" is a mixture of two
                // states and fails too.
                Check(
                    $"killed while saving, {time}",
                    SaveGame.Describe(Math.Max(score, safe)),
                    found
                );
                InterlockedMax(ref furthest, score);
            }
        );
        Console.WriteLine($"killed while saving: {times} times, after up to {furthest} saves");
    }

    static void InterlockedMax(ref int target, int value)
    {
        // If another thread changes the target first, the exchange does nothing and the loop looks
        // again: with 8 to store over 5, a 6 that slips in fails the first try and is replaced by
        // the second.
        for (int now = target; value > now; now = target)
            Interlocked.CompareExchange(ref target, value, now);
    }

    /// <summary>Spoils each file of a save in each way, and asks for the newest state that is still whole.</summary>
    static void Damage()
    {
        string good = Folder("good");
        Play("play", good, "3");
        string newest = SaveGame.Describe(3);
        // A spoiled playerInfo3.dat may cost one state and must be reported: "2 2 2
        // localDataRestored". Damage to the other files has to leave "3 3 3" without a notice.
        string before = SaveGame.Describe(2);
        (string File, string Expected)[] files =
        [
            ("beta/playerInfo3.dat", before + " localDataRestored"),
            ("beta/garageData.dat", newest),
            ("beta/garageData.dat.gzip", newest),
            ("beta/files.txt", newest),
            ("backup1/beta/playerInfo3.dat", newest),
            ("backup2/beta/garageData.dat", newest),
        ];
        // Cutting off removes the last third, so 300 bytes become 200.
        Dictionary<string, Action<string>> ways = new()
        {
            ["cut off"] = path =>
                File.WriteAllBytes(
                    path,
                    File.ReadAllBytes(path)[..^(int)(new FileInfo(path).Length / 3)]
                ),
            ["empty"] = path => File.WriteAllBytes(path, []),
            ["one bit flipped"] = path =>
            {
                byte[] bytes = File.ReadAllBytes(path);
                // The exclusive or changes the middle byte whatever its value and keeps the
                // length, so a check of the size alone would miss it.
                bytes[bytes.Length / 2] ^= 4;
                File.WriteAllBytes(path, bytes);
            },
            ["another program's"] = path => File.Copy(Environment.ProcessPath!, path, true),
            ["gone"] = File.Delete,
        };
        // Six files in five ways make 30 cases with two checks each, every case on its own copy of
        // the good folder.
        var cases = from file in files from way in ways select (file, way);
        Parallel.ForEach(
            cases,
            new() { MaxDegreeOfParallelism = 4 },
            trial =>
            {
                var ((file, expected), (way, spoil)) = trial;
                string folder = Folder($"{file.Replace('/', '-')} {way}");
                Copy(good, folder);
                spoil(Path.Combine(folder, file));
                Check($"{file} {way}", expected, Play("look", folder));
                // Playing on from there must not cost the good copies either.
                int score = expected.StartsWith(newest) ? 4 : 3;
                // The game counts on from what it recovered: 3 becomes 4, a restored 2 becomes 3.
                // The next look must come without a notice.
                Play("play", folder, "1");
                Check(
                    $"{file} {way}, then played on",
                    SaveGame.Describe(score),
                    Play("look", folder)
                );
            }
        );
        Console.WriteLine($"damaged files: {files.Length} files in {ways.Count} ways");

        string all = Folder("all");
        Copy(good, all);
        foreach (string file in Directory.GetFiles(all, "*.dat*", SearchOption.AllDirectories))
            ways["cut off"](file);
        // The pattern has caught the backups as well. "look" adds no vehicles to an empty garage,
        // and SaveGame describes one as zeros.
        Check("everything cut off", "0 0 0 localDataCorrupted", Play("look", all));
        Console.WriteLine("everything damaged: the player is told, and the game goes on");
    }

    static void Copy(string from, string to)
    {
        foreach (string file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            // This throws if the target exists, so the destination has to be a fresh folder.
            File.Copy(file, target);
        }
    }

    /// <summary>
    /// A program that cannot be started counts as failed, like one that ends with an exit code
    /// other than 0.
    /// </summary>
    static bool Command(string name, params string[] arguments)
    {
        try
        {
            using Process process = Process.Start(
                new ProcessStartInfo(name, arguments) { RedirectStandardError = true }
            )!;
            process.StandardError.ReadToEnd();
            process.WaitForExit();
            return process.ExitCode == 0;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return false;
        }
    }

    /// <summary>Runs a trial on a small disk of its own; that takes the right to mount one.</summary>
    static void OnSmallDisk(string what, Action<string> trial)
    {
        string disk = Folder("disk");
        Directory.CreateDirectory(disk);
        // Without the mount nothing is counted as tried or lost, so a skipped trial does not
        // change the exit code.
        if (!Command("mount", "-t", "tmpfs", "-o", "size=1m", "tmpfs", disk))
        {
            Console.WriteLine($"{what}: NOT TRIED, it needs the right to mount a small disk");
            return;
        }
        try
        {
            trial(disk);
        }
        finally
        {
            // The next trial mounts on the same folder and has to find it empty, and Run could not
            // delete a root with a disk still mounted in it.
            Command("umount", disk);
        }
    }

    static void NoRoom() =>
        OnSmallDisk(
            "full disk",
            disk =>
            {
                Play("play", disk, "2");
                string filler = Path.Combine(disk, "filler");
                // A buffer size of 1 turns buffering off, so the full disk shows in Write, inside
                // the try, and not when the stream is closed outside it.
                using (FileStream file = File.Create(filler, 1))
                    try
                    {
                        while (true)
                            file.Write(new byte[512]);
                    }
                    catch (IOException) { }
                // The game goes on in memory from 2 to 5 while its three saves fail, and the
                // notice may appear once, not three times.
                Check(
                    "saving on a full disk",
                    SaveGame.Describe(5) + " saveFailedDiskFull",
                    Play("play", disk, "3")
                );
                Check("after a full disk", SaveGame.Describe(2), Play("look", disk));
                File.Delete(filler);
                // Starts from the 2 on the disk, not from the 5 that was lost with its process,
                // and so ends at 3.
                Play("play", disk, "1");
                Check("with room again", SaveGame.Describe(3), Play("look", disk));
                Console.WriteLine("full disk: the player is told once, the last save stays");
            }
        );

    static void ReadOnly() =>
        OnSmallDisk(
            "read-only folder",
            disk =>
            {
                Play("play", disk, "2");
                // This has to follow the first game, which needs to write the state 2 that must
                // survive.
                Command("mount", "-o", "remount,ro", disk);
                Check(
                    "saving in a read-only folder",
                    SaveGame.Describe(5) + " saveFailed",
                    Play("play", disk, "3")
                );
                Check("after a read-only folder", SaveGame.Describe(2), Play("look", disk));
                Console.WriteLine("read-only folder: the player is told once, the last save stays");
            }
        );

    static void SecondGame()
    {
        string folder = Folder("two");
        Play("play", folder, "1");
        using Process first = Start("play-on", folder);
        // A printed score proves that the first game has the folder; without this wait the second
        // could get there first.
        first.StandardOutput.ReadLine();
        Check("second game", SaveGame.InUse, Play("play", folder, "1"));
        first.Kill();
        first.WaitForExit();
        // How far the first game came is not known, so this asks just whether the folder opens
        // again.
        Check("after the first game", "True", (Play("look", folder) != SaveGame.InUse).ToString());
        Console.WriteLine("second game on the same folder: says so and ends");
    }
}
