namespace Vostrane.Bench;

/// <summary>
/// Blind trials of what is heard while driving: whether grounds, trucks and load can be told apart, whether tyres are
/// loud enough beside the engine, and whether an idle repeats.
/// </summary>
static class SoundTrials
{
    /// <summary>Levels in which grounds are recorded, and drives on each ground there, every one with another truck.</summary>
    static readonly string[] places = ["ProvingGround", "Tundra", "Forest", "Desert", "Swamp"];
    const int DrivesInLevel = 4;

    const int Models = 31;

    /// <summary>Folder that keeps the recordings; null for none.</summary>
    static string? folder;

    /// <summary>
    /// "grounds", "trucks", "tyres" or "idle": only that trial; then a folder for the recordings, and the one model that
    /// drives on all grounds.
    /// </summary>
    public static int Run(string[] words)
    {
        string only = words.ElementAtOrDefault(0) ?? "";
        if (words.Length > 1)
            folder = Directory.CreateDirectory(words[1]).FullName;
        if (only is "" or "grounds")
            Grounds(words.Length > 2 ? int.Parse(words[2]) : null);
        if (only is "" or "trucks")
            Trucks();
        if (only is "" or "tyres")
            Tyres();
        if (only is "" or "idle")
            Idle();
        return Limits.Result();
    }

    static void Grounds(int? always)
    {
        List<(string Kind, float[][] Heard)> drives = [];
        Dictionary<string, int> driven = [];
        int model = 0;
        foreach (string place in places)
        {
            ProvingGround.Open(LevelList.BuildIndexOf(NumberOf(place)));
            GroundDrives level = new(LevelInfo.Current!.File!);
            foreach (string ground in GroundDrives.Kinds)
                for (int n = 0; n < DrivesInLevel; n++)
                {
                    model = always ?? (model + 7) % Models;
                    if (level.Record(ground, model) is not { } sound)
                        break;
                    int number = driven[ground] = driven.GetValueOrDefault(ground) + 1;
                    Keep($"ground-{ground}-{number}-{place}-{model}", sound);
                    drives.Add((ground, [.. Seconds(sound).Select(Hearing.Tone)]));
                }
        }
        // Each ground counts alike, however many places it has.
        float right = 0;
        List<string> wrong = [];
        foreach ((string kind, float[][] heard) in drives)
        {
            BlindEar ear = new(
                drives
                    .Where(other => other.Heard != heard)
                    .SelectMany(static other => other.Heard.Select(one => (other.Kind, one)))
            );
            string taken = ear.Judge(heard);
            if (taken == kind)
                right += 40f / GroundDrives.Kinds.Length / driven[kind];
            else
                wrong.Add($"{kind} for {taken}");
        }
        Console.WriteLine(
            $"grounds: {Limits.Check(right, 30, 40)} of 40 are told from other drives ({string.Join(", ", driven.Select(static d => $"{d.Key} {d.Value}"))}); taken {string.Join(", ", wrong)}"
        );
    }

    /// <summary>A recording in pieces of a second.</summary>
    static IEnumerable<float[]> Seconds(float[] stereo) =>
        Listener.Mono(stereo).Chunk(Sound.Rate).Where(static part => part.Length == Sound.Rate);

    static int NumberOf(string folder) =>
        LevelList.Levels.FirstOrDefault(level => level.Folder == folder)?.Number ?? 0;

    /// <summary>What is heard of a truck in each second of a drive.</summary>
    readonly record struct TruckDrive(float[][] Pulls, float[][] Coasts)
    {
        /// <summary>Seconds of both together.</summary>
        public IReadOnlyList<float[]> Both =>
            [.. Pulls.Zip(Coasts, static (pull, coast) => (float[])[.. pull, .. coast])];

        /// <summary>Differences from the drive's own mean, as somebody hears them who listens to all of it.</summary>
        public TruckDrive Changes
        {
            get
            {
                float[][] all = [.. Pulls, .. Coasts];
                float[] mean = [.. all[0].Select((_, i) => all.Average(heard => heard[i]))];
                float[][] From(float[][] part) =>
                    [.. part.Select(heard => heard.Zip(mean, static (a, b) => a - b).ToArray())];
                return new TruckDrive(From(Pulls), From(Coasts));
            }
        }
    }

    /// <summary>Every truck pulls and coasts on three kinds of ground: two to get to know it, one to be told by.</summary>
    static void Trucks()
    {
        ProvingGround.Open();
        TruckDrive[][] drives =
        [
            .. new[] { ("tarmac", 35f), ("grass", 40f), ("gravel", 45f) }.Select(static way =>
                Enumerable
                    .Range(0, Models)
                    .Select(model => PullAndCoast(model, way.Item1, way.Item2))
                    .ToArray()
            ),
        ];
        BlindEar trucks = new(
            drives[..2]
                .SelectMany(static way =>
                    way.SelectMany(static (drive, n) => drive.Both.Select(heard => ($"{n}", heard)))
                )
        );
        int right = 0;
        List<string> wrong = [];
        for (int model = 0; model < Models; model++)
        {
            // The other one has the same engine if there is such a truck: that is the harder question.
            int other = Enumerable
                .Range(1, Models - 1)
                .Select(n => (model + n) % Models)
                .MinBy(n => engines[n] != engines[model]);
            if (trucks.Judge(drives[2][model].Both, $"{model}", $"{other}") == $"{model}")
                right++;
            else
                wrong.Add($"{NameOf(model)} for {NameOf(other)}");
        }
        Console.WriteLine(
            $"trucks: {Limits.Check(right, 25, Models, "F0")} of {Models} are told from another with the same engine; taken {string.Join(", ", wrong)}"
        );
        Load(drives);
    }

    /// <summary>Whether a truck pulls or coasts is told from how the others sound.</summary>
    static void Load(TruckDrive[][] drives)
    {
        int right = 0;
        List<string> wrong = [];
        for (int model = 0; model < Models; model++)
        {
            BlindEar ear = new(
                drives
                    .SelectMany(way => way.Where((_, n) => n != model))
                    .Select(static drive => drive.Changes)
                    .SelectMany(static drive =>
                        drive
                            .Pulls.Select(static one => ("pulls", one))
                            .Concat(drive.Coasts.Select(static one => ("coasts", one)))
                    )
            );
            foreach (TruckDrive[] way in drives)
            {
                Judge(way[model].Changes.Pulls, "pulls");
                Judge(way[model].Changes.Coasts, "coasts");
            }

            void Judge(float[][] seconds, string load)
            {
                if (ear.Judge(seconds) == load)
                    right++;
                else
                    wrong.Add($"{NameOf(model)} {load}");
            }
        }
        Console.WriteLine(
            $"load: {Limits.Check(right, 6 * Models, 6 * Models, "F0")} of {6 * Models} are told by how other trucks sound; not {string.Join(", ", wrong)}"
        );
    }

    static string NameOf(int model) => $"{(DefaultAttachmentData.ReadableVehicleNames)model}";

    /// <summary>Engine type of each model, known once it has been driven.</summary>
    static readonly DefaultAttachmentData.EngineTypes[] engines =
        new DefaultAttachmentData.EngineTypes[Models];

    static TruckDrive PullAndCoast(int model, string strip, float kmh)
    {
        float x = ProvingGround.Strips.First(s => s.Name == strip).X;
        using TestDrive drive = ProvingGround.Spawn(model, x, 100);
        engines[model] = drive.Drivetrain.Engine.myEngine;
        Listener.Run(drive, 0.5f);
        drive.Launch(kmh);
        drive.Set(throttle: 1);
        Listener.Run(drive, 0.3f);
        float[] pull = Listener.Run(drive, 3);
        drive.Set();
        Listener.Run(drive, 0.5f);
        float[] coast = Listener.Run(drive, 3);
        Keep($"truck-{model}-{strip}", [.. pull, .. coast]);
        return new TruckDrive(
            [.. Seconds(pull).Select(Hearing.Spectrum)],
            [.. Seconds(coast).Select(Hearing.Spectrum)]
        );
    }

    /// <summary>Tyres and engine of trucks that coast at 80 km/h, each heard without the other.</summary>
    static void Tyres()
    {
        ProvingGround.Open();
        List<string> found = [];
        foreach (string strip in new[] { "tarmac", "gravel" })
        {
            float[] between =
            [
                .. Enumerable
                    .Range(0, Models)
                    .Select(model => Coast(model, strip, true) - Coast(model, strip, false)),
            ];
            found.Add(
                $"{strip} {Limits.Check(between.Min(), -6, 6)} to {Limits.Check(between.Max(), -6, 6)}"
            );
        }
        Console.WriteLine($"tyres against engine at 80 km/h, LU: {string.Join("; ", found)}");
    }

    static float Coast(int model, string strip, bool tyres)
    {
        float x = ProvingGround.Strips.First(s => s.Name == strip).X;
        using TestDrive drive = ProvingGround.Spawn(model, x, 100);
        Listener.Leave(drive, tyres);
        drive.Launch(88);
        Listener.Run(drive, 0.7f);
        return Hearing.Loudness(Listener.Mono(Listener.Run(drive, 1.5f)));
    }

    static void Idle()
    {
        ProvingGround.Open();
        foreach (int model in new[] { 0, 1, 5, 23 })
        {
            using TestDrive drive = ProvingGround.Spawn(model, 100, 100);
            Listener.Run(drive, 3);
            float[] sound = Listener.Run(drive, 60);
            Keep($"idle-{model}", sound);
            (float alike, float lag) = Hearing.Repetition(Listener.Mono(sound), 2);
            Console.WriteLine(
                $"a minute's idle, {NameOf(model)}: resembles itself by {Limits.Check(alike, 0, 0.25f, "F2")} after {lag:F2} s"
            );
        }
    }

    static void Keep(string name, float[] stereo)
    {
        if (folder is not null)
            WaveFile.Write(Path.Combine(folder, name + ".wav"), stereo);
    }
}
