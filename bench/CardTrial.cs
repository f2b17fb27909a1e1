namespace Vostrane.Bench;

/// <summary>
/// A graphics card's work in the yard, the workshop, the editor and all levels by day and night: shaders that were compiled
/// after a place's first picture, where they stop the game, faults that the driver reports, and the most draws and triangles of a frame.
/// </summary>
static class CardTrial
{
    const int Seconds = 5;

    static readonly List<string> compiled = [];

    /// <summary>The driver's faults until this place was reached.</summary>
    static int faultsBefore;

    /// <summary>
    /// "LEVEL...", "yard" for none of them, or all. "write" also adds the shaders that were needed to the lists in content/Materials, which the game compiles
    /// while it loads. "window" opens a real one, for drivers that need it.
    /// </summary>
    public static int Run(string[] words)
    {
        // A new player's: in that of whoever measures, an earlier run that was ended forbids to compile ahead.
        DataFolder.Path = Directory.CreateTempSubdirectory("card").FullName;
        Window.Open(320, 180, "Card", !words.Contains("window"), asCard: true, tellsFaults: true);
        OpenGame.WithoutPicture();
        Log.Details = true;
        Log.Written += Listen;
        Quality.askedQuality = 2;
        Keys.Load();
        Tour.Begin();
        // The game has measured this processor, which takes a card's place, and found it too slow to compile ahead.
        Preferences.Delete("neverWarmup");
        Look("Yard", static () => { });
        UIManager.Instance!.YardWalk.EnterWorkshop();
        Look("Workshop", static () => Tour.Stay(3));
        Keep(words, true);
        int[] levels = [.. words.Where(static w => int.TryParse(w, out _)).Select(int.Parse)];
        if (levels.Length == 0 && !words.Contains("yard"))
            levels = [1, 2, 3, 4, 5, 6, 7, 8];
        foreach (int level in levels)
        foreach (bool night in new[] { false, true })
        {
            Tour.Choose(level);
            Session.Current.DriveBy(night);
            Tour.Go(LevelList.BuildIndexOf(level));
            string name = LevelInfo.Current!.File!.Name + (night ? " by night" : "");
            (int draws, int triangles) = (0, 0);
            WrittenInput presses = Presses();
            Look(
                name,
                () =>
                    Tour.Drive(
                        Seconds,
                        frame =>
                        {
                            presses.Play(frame * Tour.Between);
                            draws = Math.Max(draws, Renderer.Work.Draws);
                            triangles = Math.Max(triangles, Renderer.Work.Triangles);
                        }
                    )
            );
            Console.WriteLine($"  at most {draws} draws and {triangles} triangles in high quality");
            Keep(words, false);
        }
        Sound.Close();
        Window.Close();
        Directory.Delete(DataFolder.Path, true);
        return Limits.Result();
    }

    /// <summary>Lamps, and the driver's seat.</summary>
    static WrittenInput Presses()
    {
        string file = Path.GetTempFileName();
        File.WriteAllText(
            file,
            "time,throttle,brake,steer,handbrake,press\n1,0,0,0,0,lights\n2,0,0,0,0,camera\n4,0,0,0,0,lights\n"
        );
        WrittenInput presses = WrittenInput.Read(file);
        File.Delete(file);
        return presses;
    }

    static void Look(string place, Action visit)
    {
        // The place's first pictures were shown when it was reached.
        visit();
        lock (compiled)
        {
            Console.WriteLine(
                $"{place}: {Limits.Check(compiled.Count, 0, 0, "F0")} shaders compiled late, {Limits.Check(Window.Faults - faultsBefore, 0, 0, "F0")} faults"
            );
            foreach (string shader in compiled)
                Console.WriteLine($"  {shader}");
            compiled.Clear();
            faultsBefore = Window.Faults;
        }
    }

    static void Keep(string[] words, bool isYard)
    {
        if (words.Contains("write"))
            ShaderSet.Record(isYard);
    }

    /// <summary>Another thread compiles, too.</summary>
    static void Listen(Log.Level level, string text)
    {
        if (text.StartsWith("Compiling shader") && !Renderer.SceneIsCovered)
            lock (compiled)
                compiled.Add(text);
    }
}
