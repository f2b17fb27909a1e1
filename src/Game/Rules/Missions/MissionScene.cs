namespace Vostrane.Game;

/// <summary>
/// Adds a level's missions from its missions file, which has a section for each mission, and a line for each position or
/// setting.
/// </summary>
static class MissionScene
{
    /// <summary>Size of a mission's marker in metres. Its colliders and its wall of light are scaled by this.</summary>
    static readonly Vector3 size = new(5, 7, 5);

    static readonly Material checkpointLight = MissionLooks.Light(new(1.5f, 0.75f, 0.1f, 0.5f));
    static readonly Material endLight = MissionLooks.Light(new(0.25f, 1.4f, 0.5f, 0.5f));
    static readonly Material storyLight = MissionLooks.Light(new(1.5f, 0.5f, 1.8f, 0.3f));
    static readonly Material listLight = MissionLooks.Light(new(1.2f, 1.3f, 1.4f, 0.25f));

    /// <summary>Materials for the light at markers, by kind of mission.</summary>
    static readonly Dictionary<MissionKind, Material> markerLights = MissionKind.All.ToDictionary(
        static kind => kind,
        static kind => MissionLooks.Light(kind.Light)
    );

    /// <summary>
    /// Adds the missions listed in the level's missions file. Without such a file the level gets no mission controller.
    /// </summary>
    public static void Add(LevelFile level)
    {
        if (level.Text("missions") is { } text)
            Add(text, level);
    }

    /// <summary>Adds missions from a missions file. Without a level they are all at height 0.</summary>
    public static void Add(SectionText text, LevelFile? level)
    {
        GameObject controller = new("MissionController", null, false);
        controller.Add<MissionController>();
        foreach (TextSection section in text.Sections)
            AddMission(level, text, section, controller);
        foreach (string problem in text.Problems)
            Log.Warning(problem);
        controller.Active = true;
    }

    static void AddMission(
        LevelFile? level,
        SectionText text,
        TextSection section,
        GameObject controller
    )
    {
        string[] words = section.Name.Split(' ');
        if (words is ["list", var list])
        {
            AddList(level, text, section, list);
            return;
        }
        const string story = "story-";
        bool isStory = words[0].StartsWith(story);
        string word = isStory ? words[0][story.Length..] : words[0];
        if (words.Length != 2 || MissionKind.Named(word) is not { } kind)
        {
            text.Report(
                section.Line,
                $"[{section.Name}] is none of {string.Join(", ", MissionKind.All.Select(static k => k.Word))}"
            );
            return;
        }
        GameObject group = new(words[1], isStory ? StoryGroup(controller) : controller);
        GameObject marker = new("Marker", group) { LocalScale = size };
        AddTrigger(marker);
        Mission mission = isStory ? marker.Add<SpecialMission>() : marker.Add<Mission>();
        mission.Kind = kind;
        SerializedMissionInfo figures = new();
        MissionLooks.AddHalo(marker, isStory ? storyLight : markerLights[kind]);
        Vector3[] middle = ReadWay(level, section);
        Vector3[] best = kind.IsRace ? RacingLine.Draw(middle, level, ThingsOf(section)) : middle;
        List<Vector3> course = [];
        List<CapsuleCollider> checkpoints = [];
        List<Vector3> slides = [];
        float[] splits = [];
        // Vehicles that turn wide get wider checkpoints.
        float wide = 1;
        foreach ((int number, string line) in section.Lines)
        {
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (figures.Take(line))
                continue;
            if (mission is SpecialMission special && special.Read(level, parts))
                continue;
            if (parts.Length == 2 && SetUp(mission, parts[0], parts[1]))
                continue;
            if (parts is ["wide", var factor] && TextSection.TryNumber(factor, out wide))
                continue;
            if (parts is ["once"])
            {
                mission.singleUse = true;
                continue;
            }
            if (parts is ["night"] && !kind.HasRivals)
            {
                mission.IsByNight = true;
                continue;
            }
            if (parts is ["strict"] && kind.IsRace)
            {
                mission.strictPlayerCheckpoints = true;
                continue;
            }
            if (parts is ["against", var builds] && kind.IsRace)
            {
                mission.RivalBuilds = builds;
                continue;
            }
            if (!TryPlace(level, parts, out Vector3 place, out float[] more))
            {
                text.Report(number, $"\"{line}\" is neither a number nor a place");
                continue;
            }
            switch (parts[0])
            {
                case "marker":
                    marker.Position = place;
                    marker.EulerAngles = new Vector3(0, more.ElementAtOrDefault(0), 0);
                    break;
                case "check":
                    place = OnLine(place);
                    checkpoints.Add(AddStop($"Checkpoint{checkpoints.Count}", place));
                    mission.Way.AddStop(place);
                    break;
                case "end":
                    place = OnLine(place);
                    mission.Way.AddStop(place);
                    mission.MissionEndPoint = AddStop("EndPoint", place);
                    break;
                case "arena" when !kind.HasWay && more.Length > 0:
                    AddArena(group, place, more[0]);
                    break;
                case "way" when more.Length % 2 == 0:
                    for (int i = -2; i < more.Length; i += 2)
                    {
                        mission.Way.Add(best[course.Count]);
                        course.Add(best[course.Count]);
                    }
                    break;
                case "splits" when kind.IsRace:
                    // Thousandths of the race's time, and no place.
                    splits =
                    [
                        place.X / 1000,
                        place.Z / 1000,
                        .. more.Select(static part => part / 1000),
                    ];
                    break;
                case "slide" when kind.IsRace:
                    slides.Add(place);
                    break;
                default:
                    text.Report(number, $"a {word} has no \"{parts[0]}\"");
                    break;
            }
        }
        if (kind.HasWay && mission.MissionEndPoint == null)
        {
            text.Report(section.Line, $"[{section.Name}] has no end");
            GameObject.Destroy(group);
            return;
        }
        mission.Checkpoints = [.. checkpoints];
        mission.Take(figures);
        if (!kind.IsRace || course.Count < 2)
            return;
        // A circuit ends where it began, at the mission's marker.
        mission.Way.AddStop(marker.Position);
        GameObject lane = new("Course", marker) { LocalScale = Vector3.One / size };
        CourseMaker.Lay(lane, course, level, slides);
        AIWaypoints way = lane.Get<AIWaypoints>()!;
        way.MeasuredPar = (float)figures.targetTime / Math.Max(figures.laps, 1);
        way.Splits = splits;

        // A race's checkpoints stand on its line, or it would have a kink there.
        Vector3 OnLine(Vector3 stop)
        {
            if (!kind.IsRace || course.Count == 0 || course.Count == best.Length)
                return stop;
            Vector3 from = best[course.Count - 1];
            return from
                + RacingLine.PartTo(stop, from, best[course.Count]) * (best[course.Count] - from);
        }

        CapsuleCollider AddStop(string name, Vector3 place) =>
            AddCheckpoint(group, name, place, wide * kind.CheckpointSize(figures.aiLevel));
    }

    /// <summary>The points of a mission's way, which lies in the middle of roads.</summary>
    static Vector3[] ReadWay(LevelFile? level, TextSection section)
    {
        List<Vector3> way = [];
        foreach ((_, string line) in section.Lines)
        {
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (
                parts[0] == "way"
                && TryPlace(level, parts, out Vector3 place, out float[] more)
                && more.Length % 2 == 0
            )
            {
                way.Add(place);
                for (int i = 0; i < more.Length; i += 2)
                    way.Add(Ground(level, more[i], more[i + 1]));
            }
        }
        return [.. way];
    }

    /// <summary>Places of the things that a mission adds to the level.</summary>
    static Vector3[] ThingsOf(TextSection section) =>
        [
            .. section
                .Lines.Select(static line => line.Text.Split(' '))
                .Where(static words => words is ["adds" or "renews", _])
                .SelectMany(static words =>
                    Scenes.Active.Roots.FirstOrDefault(group => group.Name == words[1])?.Children
                    ?? []
                )
                .Select(static thing => thing.Position),
        ];

    /// <summary>Adds the markers that show the player the list of the level's missions.</summary>
    static void AddList(LevelFile? level, SectionText text, TextSection section, string name)
    {
        foreach ((int number, string line) in section.Lines)
        {
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts[0] != "marker" || !TryPlace(level, parts, out Vector3 place, out _))
            {
                text.Report(number, $"\"{line}\" is no marker's place");
                continue;
            }
            GameObject made = new(name) { Position = place, LocalScale = size };
            AddTrigger(made);
            MissionLooks.AddHalo(made, listLight);
            made.Add<MissionInfoTrigger>();
        }
    }

    /// <summary>
    /// Lets a mission change a group of level objects while it runs. <c>how</c> is "adds" (the group is shown), "hides" (it
    /// is hidden) or "renews" (it is created again at each start); <c>group</c> is its name. Returns false if either is
    /// unknown.
    /// </summary>
    static bool SetUp(Mission mission, string how, string group)
    {
        // Searches inactive objects too: several missions can share a group, which the first one has already switched off.
        GameObject? things = Scenes.Active.Roots.FirstOrDefault(o => o.Name == group);
        if (how is not ("adds" or "hides" or "renews") || things == null)
            return false;
        if (how == "hides")
        {
            mission.DisableObject = things;
            return true;
        }
        if (how == "renews")
            mission.ResettableObjectPrefab = things;
        else if (mission.AdditionalObject == null)
            mission.AdditionalObject = things;
        else
            mission.SecondaryAdditionalObject = things;
        things!.Active = false;
        return true;
    }

    /// <summary>Parent object of all story missions, created when first needed.</summary>
    static GameObject StoryGroup(GameObject controller) =>
        controller.Find(SpecialMissionManager.GroupName)
        ?? new GameObject(SpecialMissionManager.GroupName, controller);

    /// <summary>
    /// Reads a position from the words of a line such as "marker 120 85 90": after the first word come x and z in metres.
    /// <c>more</c> receives all further numbers. Returns false if the line contains no valid position.
    /// </summary>
    static bool TryPlace(LevelFile? level, string[] parts, out Vector3 place, out float[] more)
    {
        (place, more) = (default, new float[Math.Max(0, parts.Length - 1)]);
        for (int i = 0; i < more.Length; i++)
            if (!TextSection.TryNumber(parts[i + 1], out more[i]))
                return false;
        if (more.Length < 2)
            return false;
        place = Ground(level, more[0], more[1]);
        more = more[2..];
        return true;
    }

    static Vector3 Ground(LevelFile? level, float x, float z) =>
        new(x, level?.HeightAt(x, z) ?? 0, z);

    static CapsuleCollider AddTrigger(GameObject place)
    {
        place.Layer = Layers.IgnoreRays;
        CapsuleCollider trigger = place.Add<CapsuleCollider>();
        trigger.IsTrigger = true;
        return trigger;
    }

    /// <summary>Adds a derby's arena. Vehicles that leave it are put back inside.</summary>
    static void AddArena(GameObject group, Vector3 middle, float radius)
    {
        GameObject arena = new("Arena", group) { Position = middle, Layer = Layers.IgnoreRays };
        BoxCollider room = arena.Add<BoxCollider>();
        (room.IsTrigger, room.Size) = (true, new Vector3(2 * radius, 80, 2 * radius));
        arena.Add<DerbyAllowedArea>();
    }

    static CapsuleCollider AddCheckpoint(GameObject group, string name, Vector3 place, float scale)
    {
        // On wide roads the light is as wide as the road, but not higher than elsewhere.
        Vector3 room = size * scale;
        room.Y = MathF.Min(room.Y, 10);
        GameObject made = new(name, group) { Position = place, LocalScale = room };
        made.Add<CheckpointTrigger>();
        MissionLooks.AddHalo(made, name == "EndPoint" ? endLight : checkpointLight).Visible = false;
        return AddTrigger(made);
    }
}
