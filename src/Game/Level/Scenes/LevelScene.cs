using System.Collections;

namespace Vostrane.Game;

/// <summary>Builds a level from its folder: ground, plants, stones, water, placed things, light and the camera.</summary>
public static class LevelScene
{
    static (string Folder, Task<LevelFile> Reading)? ahead;

    /// <summary>Begins to read a level that will be built next, on another thread.</summary>
    public static void ReadAhead(string folder) =>
        ahead = (
            folder,
            Task.Run(() => LevelFile.Read(Path.Combine(Resources.Folder, "Levels", folder)))
        );

    /// <summary>Begins to read a level's models, too. The answer is the level itself.</summary>
    public static LevelFile ReadModelsAhead(string folder)
    {
        if (ahead?.Folder != folder)
            ReadAhead(folder);
        // Waited for at once, so that the same start options always load in the same frames.
        LevelFile level = ahead!.Value.Reading.Result;
        ModelTemplates.ReadAhead(
            level.Scatter.Select(s => s.Path).Concat(level.Places.Select(p => p.Path))
        );
        return level;
    }

    public static IEnumerator Build(string folder, Scene scene)
    {
        Renderer.Expect(scene.Name);
        // The yard needs few shaders, and the game shall not start later for those of levels.
        if (scene.BuildIndex != LevelList.Menu)
            ShaderWarmUp.Begin();
        LevelFile level = ReadModelsAhead(folder);
        ahead = null;
        VehicleFactory.ReadAhead(VehicleSpawner.ExpectedBuilds(scene.BuildIndex == LevelList.Menu));
        foreach (string problem in level.Problems)
            Log.Warning(problem);
        yield return null;
        LevelInfo info = new GameObject("Level").Add<LevelInfo>();
        info.File = level;
        // Before the ground, which works out its shadows ahead.
        info.ShowLight(false);
        AddGround(level, folder);
        yield return null;
        foreach (ScatterKind kind in level.Scatter)
            AddScatter(kind);
        info.Solids = GameObject.FindAll<ScatterSolids>();
        yield return null;
        foreach (LevelVolume water in level.Waters)
            AddWater(water);
        foreach (LevelRiver river in level.Rivers)
            AddRiver(river);
        foreach (LevelVolume mud in level.Muds)
            AddMud(level, mud);
        foreach (LevelVolume zone in level.Zones)
            if (zone.Kind == "nowinch")
                NoWinchingZone.Add(zone);
            else if (zone.Kind == "derby")
                DerbyZone.Add(zone);
            else if (zone.Kind == "edge")
                EdgeDetector.Add(zone);
        foreach (LevelPlace place in level.Places)
            AddPlace(level, place);
        MissionScene.Add(level);
        CrateManager.Add(level);
        DragStripScene.Add(level);
        AddController(level);
        LevelSounds.Add(LevelList.Of(scene.BuildIndex));
        Spectators.Add(level);
        DecorManager.Add(level);
        if (LevelList.Of(scene.BuildIndex).IsSnowy)
            BlowingSnow.Add(level);
        bool menu = scene.BuildIndex == LevelList.Menu;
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
            GameObject.FindFirst<TerrainRenderer>()!.Feet = [.. FeetOn(level)];
            info.Object.Add<WindControl>();
            DeerManager.Add(level);
            SyncedTrafficSignal.Add(level);
            new GameObject("AiCarCollection").Add<AICarCollection>();
            AddCamera(level);
        }
    }

    static void AddGround(LevelFile level, string folder)
    {
        GameObject ground = new("Terrain") { Layer = Layers.Terrain };
        ground
            .Add<TerrainCollider>()
            .SetHeights(level.Heights, new Vector3(level.Size, 1, level.Size));
        ground.Add<TerrainRenderer>().Show(level);
        ground.Add<SurfaceTypes>().Take(level);
        ground.Add<TerrainDeformer>();
        if (TerrainLoader.FileOf(folder) is not null)
            ground.Add<TerrainLoader>().pathHiRes = folder;
        GameObject marks = new("Skidmarks");
        marks.Add<Skidmarks>().smokeOpacityMult = 10;
        GroundEffects.Shared(marks);
    }

    static void AddScatter(ScatterKind kind)
    {
        if (kind.Pieces.Length == 0)
            return;
        GameObject template = ModelTemplates.LoadOrStandIn(kind.Path);
        GameObject holder = new(kind.Path[(kind.Path.LastIndexOf('/') + 1)..])
        {
            // Buildings and cliffs are seen as far as the land, plants no farther than the player's settings say.
            Layer = kind.Path.StartsWith("Nature/") ? Layers.Trees : Layers.Terrain,
        };
        foreach (MeshRenderer part in template.GetAllInChildren<MeshRenderer>(true))
        {
            Scatter scatter = holder.Add<Scatter>();
            (scatter.Mesh, scatter.MiddleMesh, scatter.FarMesh) = (
                part.Mesh,
                part.MiddleMesh,
                part.FarMesh
            );
            (scatter.Materials, scatter.MiddleSlots, scatter.FarSlots) = (
                part.Materials,
                part.MiddleSlots,
                part.FarSlots
            );
            scatter.Pieces = kind.Pieces;
            scatter.CastShadows = part.CastShadows;
        }
        if (
            template.GetInChildren<Collider>(true) != null
            || template.Tree().Any(static o => o.Get<Collider>() != null)
        )
            holder.Add<ScatterSolids>().Take(template, kind.Pieces);
    }

    static void AddWater(LevelVolume water)
    {
        GameObject made = new("Water")
        {
            Layer = Layers.Water,
            Position = water.Position,
            EulerAngles = new Vector3(0, water.Heading, 0),
        };
        if (water.Kind != "river")
            made.Add<WaterSurface>().Size = new Vector2(water.Size.X, water.Size.Z);
        BoxCollider box = made.Add<BoxCollider>();
        box.IsTrigger = true;
        (box.Centre, box.Size) = (new Vector3(0, -water.Size.Y / 2, 0), water.Size);
        WaterPhysicsManager drag = made.Add<WaterPhysicsManager>();
        // A truck wades at a walking pace while the water reaches its bonnet.
        (drag.liquidWheelDragMult, drag.submersionGripMult) = (0.17f, 0.45f);
        Apply(made, water.Values);
    }

    /// <summary>What is seen of a river, in parts that can be out of sight; its reaches are waters like others.</summary>
    static void AddRiver(LevelRiver river)
    {
        for (int first = 0; first < river.Points.Count - 1; first += WaterSurface.MostRows - 1)
        {
            GameObject made = new("River") { Layer = Layers.Water };
            made.Add<WaterSurface>()
                .Follow(river, first, Math.Min(first + WaterSurface.MostRows, river.Points.Count));
            Apply(made, river.Values);
        }
        FallSpray.Add(river);
    }

    /// <summary>Mud or snow too deep for road tyres: it holds wheels back and takes their grip.</summary>
    static void AddMud(LevelFile level, LevelVolume mud)
    {
        GameObject made = new("Mud")
        {
            Layer = Layers.Water,
            Position = mud.Position,
            EulerAngles = new Vector3(0, mud.Heading, 0),
        };
        BoxCollider box = made.Add<BoxCollider>();
        box.IsTrigger = true;
        (box.Centre, box.Size) = (new Vector3(0, -mud.Size.Y / 2, 0), mud.Size);
        WaterPhysicsManager drag = made.Add<WaterPhysicsManager>();
        drag.isMud = true;
        Apply(made, mud.Values);
        MudPatch.Add(mud, level.LayerAt(mud.Position.X, mud.Position.Z).Surface == "snow");
    }

    static void AddPlace(LevelFile level, LevelPlace place)
    {
        GameObject made = ModelTemplates
            .LoadOrStandIn(place.Path)
            .Copy(place.Position, Angles.ToRotation(0, place.Heading, 0));
        made.Name = place.Path[(place.Path.LastIndexOf('/') + 1)..];
        made.LocalScale = new Vector3(place.Scale);
        if (place.Group != "")
            made.SetParent(GroupOf(place), true);
        Apply(made, place.Values);
        made.Get<GroundRest>()?.Settle(level);
        made.Get<Lacquer>()?.Dry();
        if (made.Get<ObstacleGenerator>() is { } chain)
            chain.Spawn();
    }

    /// <summary>Where the things stand that nothing moves, counted from what stops a vehicle.</summary>
    static IEnumerable<StandingBox> FeetOn(LevelFile level)
    {
        foreach (Collider part in GameObject.FindAll<Collider>())
        {
            if (part is not (BoxCollider or HullCollider) || part.IsTrigger || part.Body != null)
                continue;
            Bounds around = part.Bounds;
            Vector3 middle = around.Centre;
            float ground = level.HeightAt(middle.X, middle.Z);
            if (around.Min.Y > ground + 0.5f || around.Max.Y < ground + 0.4f)
                continue;
            GameObject o = part.Object;
            if (part is BoxCollider box)
                yield return new StandingBox(
                    new Vector2(middle.X, middle.Z),
                    new Vector2(box.Size.X, box.Size.Z) * o.WorldScale.X / 2,
                    o.EulerAngles.Y
                );
            else
                yield return new StandingBox(
                    new Vector2(middle.X, middle.Z),
                    new Vector2(around.Size.X, around.Size.Z) * 0.4f,
                    0
                );
        }
    }

    static GameObject GroupOf(LevelPlace place) =>
        Scenes.Active.Roots.FirstOrDefault(o => o.Name == place.Group)
        ?? new GameObject(place.Group);

    static void Apply(GameObject made, IReadOnlyList<KeyValuePair<string, string>> values)
    {
        foreach ((string key, string value) in values)
            if (ObjectText.Set(made, made, key, value) is { } problem)
                Log.Warning($"{made.Name}: {problem}");
    }

    static LevelPoint StartOf(LevelFile level) =>
        level.Starts.Count > 0 ? level.Starts[0] : new LevelPoint(new Vector3(level.Size / 2), 0);

    /// <summary>The level's controller stands at the start place. It comes last: its first frame must find the whole level.</summary>
    static void AddController(LevelFile level)
    {
        LevelPoint start = StartOf(level);
        GameObject controller = new("CarCollection")
        {
            Tag = "CarCol",
            Position = start.Position,
            EulerAngles = new Vector3(0, start.Heading, 0),
        };
        controller.Add<StartGame>();
        controller.Add<SpawnLocationManager>().spawnLocations =
        [
            .. level.Starts.Select(
                (place, slot) =>
                    new GameObject($"Start{slot}", controller)
                    {
                        Position = place.Position,
                        EulerAngles = new Vector3(0, place.Heading, 0),
                    }
            ),
        ];
    }

    static void AddCamera(LevelFile level)
    {
        LevelPoint start = StartOf(level);
        GameObject camera = new("Camera Main") { Tag = "MainCamera" };
        camera.Add<Camera>();
        GameObject lens = new("Water Detector", camera);
        lens.Add<RigidBody>().Kinematic = true;
        SphereCollider reach = lens.Add<SphereCollider>();
        (reach.Radius, reach.IsTrigger, reach.SensesTriggers) = (0.05f, true, true);
        lens.Add<CameraWaterDetector>();
        camera.Add<AudioListener>();
        camera.Add<CarCameras>();
        camera.Add<CarCamerasController>();
        Vector3 back = Vector3.Transform(
            new Vector3(0, 0, -7),
            Angles.ToRotation(0, start.Heading, 0)
        );
        camera.Position = start.Position + back + new Vector3(0, 2.6f, 0);
        camera.LookAt(start.Position + new Vector3(0, 1, 0));
    }
}
