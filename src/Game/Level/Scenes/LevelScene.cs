using System.Collections;

namespace Vostrane.Game;

/// <summary>Builds a level from its folder: ground, plants, stones, water, placed things, light and the camera.</summary>
public static class LevelScene
{
    static (string Folder, Task<LevelFile> Reading)? ahead;

    /// <summary>
    /// Starts to read the files of the level that will be loaded next. This happens on another thread, so that the level
    /// loads faster.
    /// </summary>
    public static void ReadAhead(string folder) =>
        ahead = (
            folder,
            Task.Run(() =>
            {
                LevelFile level = LevelFile.Read(Path.Combine(Resources.Folder, "Levels", folder));
                if (LevelList.IsDriven(folder))
                {
                    LandRim.Raise(level);
                    Undergrowth.Gather(level);
                    Rooting.Settle(level);
                }
                return level;
            })
        );

    /// <summary>Starts to read a level's models on other threads, and returns the level's description.</summary>
    public static LevelFile ReadModelsAhead(string folder)
    {
        if (ahead?.Folder != folder)
            ReadAhead(folder);
        // Waits here until the level file has been read. If this were checked once per frame instead, the number of frames
        // that loading takes would depend on the speed of the disk.
        LevelFile level = ahead!.Value.Reading.Result;
        ReadModelsAhead(level);
        return level;
    }

    static void ReadModelsAhead(LevelFile level) =>
        ModelTemplates.ReadAhead(
            level.Scatter.Select(s => s.Path).Concat(level.Places.Select(p => p.Path))
        );

    public static IEnumerator Build(string folder, Scene scene)
    {
        Renderer.Expect(scene.Name);
        ShaderWarmUp.Begin(scene.BuildIndex == LevelList.Menu);
        LevelFile level = ReadModelsAhead(folder);
        ahead = null;
        return Build(level, scene);
    }

    /// <summary>
    /// Builds the player-made level that was chosen in <see cref="LevelList.Chosen"/>, with all changes made so far: for
    /// driving, or for the level editor.
    /// </summary>
    public static IEnumerator BuildChosen(Scene scene)
    {
        Renderer.Expect(scene.Name);
        ShaderWarmUp.Begin();
        if (LevelList.Chosen is not { File: var level })
            throw new InvalidOperationException("no level was chosen");
        if (scene.BuildIndex == LevelList.Editor)
        {
            ReadModelsAhead(level);
            return EditorScene.Build(level);
        }
        LevelFile drive = level.Copy();
        if (
            GameStateManager.fromMapEditor
            && LevelDraft.Current is { TrialStart: { } start } draft
            && draft.Level == level
        )
            drive.Starts.Insert(0, start);
        LevelLand.Finish(drive);
        ReadModelsAhead(drive);
        return Build(drive, scene);
    }

    static IEnumerator Build(LevelFile level, Scene scene)
    {
        bool menu = scene.BuildIndex == LevelList.Menu;
        VehicleFactory.ReadAhead(VehicleSpawner.ExpectedBuilds(menu));
        foreach (string problem in level.Problems)
            Log.Warning(problem);
        yield return null;
        LevelInfo info = AddInfo(level);
        info.Ground.Build();
        yield return null;
        info.Plants.Build();
        yield return null;
        info.Waters.Build();
        info.Zones.Build();
        info.Things.Build();
        if (scene.BuildIndex == LevelList.EditorTrial)
            LevelThings.ShowFromAfar();
        if (!menu)
        {
            LandEnd.Add(level);
            EdgeDetector.AddBorder(level);
        }
        AddRules(level);
        LevelDrive.AddController(level);
        LevelTraits traits = LevelList.Of(scene.BuildIndex);
        LevelSounds.Add(traits);
        PlaceSounds.Add(level);
        Spectators.Add(level);
        DecorManager.Add(level);
        if (traits.IsSnowy)
            BlowingSnow.Add(level);
        info.Object.Add<LightingScenarios>().DayFirst = menu;
        if (menu)
        {
            info.Object.Add<LightmapLoader>();
            YardScene.Furnish(level);
        }
        else
        {
            info.Object.Add<LightingDataManager>();
            info.Object.Add<LevelContext>();
            LevelLamps.Add(level);
            CameraFlashes.Add(level);
            TerrainRenderer ground = GameObject.FindFirst<TerrainRenderer>()!;
            ground.Feet = [.. LevelThings.FeetOn(level)];
            ground.Things = [.. LevelThings.Lasting(level)];
            info.Object.Add<WindControl>();
            DeerManager.Add(level);
            RoadTraffic.Add(level);
            SyncedTrafficSignal.Add(level);
            new GameObject("AiCarCollection").Add<AICarCollection>();
            LevelDrive.AddCamera(level);
        }
    }

    /// <summary>
    /// Creates the scene's <see cref="LevelInfo"/> and sets the level's daylight. The ground, plants and other parts aren't
    /// built yet: the info only gets the functions that build them.
    /// </summary>
    public static LevelInfo AddInfo(LevelFile level)
    {
        LevelInfo info = new GameObject("Level").Add<LevelInfo>();
        info.File = level;
        info.Ground = new LevelPart(() => LevelGround.Add(level));
        info.Plants = new LevelPart(() => LevelPlants.Add(level));
        info.Waters = new LevelPart(() => LevelWaters.Add(level));
        info.Zones = new LevelPart(() => AddZones(level));
        info.Things = new LevelPart(() => LevelThings.Add(level));
        // Sets the daylight first, because the ground's shadows are calculated from it.
        info.ShowLight(false);
        return info;
    }

    static void AddZones(LevelFile level)
    {
        foreach (LevelVolume zone in level.Zones)
            if (zone.Kind == "nowinch")
                NoWinchingZone.Add(zone);
            else if (zone.Kind == "derby")
                DerbyZone.Add(zone);
            else if (zone.Kind == "edge")
                EdgeDetector.Add(zone);
            else if (zone.Kind == "finish")
                LevelFinish.Add(zone);
    }

    static void AddRules(LevelFile level)
    {
        MissionScene.Add(level);
        CrateManager.Add(level);
        DragStripScene.Add(level);
    }
}
