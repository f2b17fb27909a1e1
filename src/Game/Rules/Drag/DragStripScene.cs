namespace Vostrane.Game;

/// <summary>Adds a level's drag strips: for each lane its light beams, start lights, board, and lines on the ground.</summary>
static class DragStripScene
{
    /// <summary>
    /// Distance in metres from the middle of the strip to the middle of each lane. <see cref="Wide"/> is the width of a lane
    /// in metres.
    /// </summary>
    const float Aside = 2.15f;
    const float Wide = 4;

    /// <summary>
    /// Distance in metres from the start line to the start lights. <see cref="BoardAhead"/> is the distance from the finish
    /// to the board with the results.
    /// </summary>
    const float TreeAhead = 10;
    const float BoardAhead = 45;

    /// <summary>
    /// Metres of road that a vehicle at the start line takes up. <see cref="Queue"/> is the distance in metres from the start
    /// line back to the vehicles that wait for their turn.
    /// </summary>
    const float VehicleLength = 5;
    const float Queue = 16;

    /// <summary>Distance in metres of lights and boards from the strip's middle, which places them beside the road.</summary>
    const float Roadside = 6;
    const float BoardAside = 10.5f;

    /// <summary>
    /// Length in metres of the shortest drag strip that gets a show vehicle beside its start. <see cref="LongStrip"/> is that
    /// of the longest one: longer strips begin too far from where players are.
    /// </summary>
    const float ShortStrip = 300;
    const float LongStrip = 1000;

    static readonly Material paint = new("StripPaint") { Colour = new Color(0.85f, 0.85f, 0.82f) };

    /// <summary>Adds the drag strips that the level's files describe, if there are any.</summary>
    public static void Add(LevelFile level)
    {
        if (level.Text("strips") is not { } text)
            return;
        foreach ((int number, string line) in text.Section("strips").Lines)
        {
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (
                parts.Length == 5
                && TextSection.TryNumber(parts[1], out float x)
                && TextSection.TryNumber(parts[2], out float z)
                && TextSection.TryNumber(parts[3], out float heading)
                && TextSection.TryNumber(parts[4], out float length)
            )
                AddStrip(level, parts[0], new Vector2(x, z), heading, length);
            else
                text.Report(number, $"\"{line}\" is no strip's name, place, heading and length");
        }
        foreach (string problem in text.Problems)
            Log.Warning(problem);
    }

    static void AddStrip(LevelFile level, string name, Vector2 at, float heading, float length)
    {
        GameObject strip = new(name, null, false)
        {
            Position = new Vector3(at.X, level.HeightAt(at.X, at.Y), at.Y),
            EulerAngles = new Vector3(0, heading, 0),
        };
        DragStripManager manager = strip.Add<DragStripManager>();
        manager.LeftLane = AddLane(level, strip, -1, length);
        manager.RightLane = AddLane(level, strip, 1, length);
        manager.LeftLane.start.otherBadBoyDetector = manager.RightLane.start;
        manager.RightLane.start.otherBadBoyDetector = manager.LeftLane.start;
        AddLine(level, strip, 0.25f, 0.12f);
        AddLine(level, strip, length, 0.5f);
        if (length is > ShortStrip and < LongStrip)
        {
            // The parked show vehicle is turned so that it faces the vehicles driving up to the start line.
            GameObject guest = new("Guest", strip) { LocalEulerAngles = new Vector3(0, 225, 0) };
            guest.Position = OnGround(level, strip, 16, 3);
            guest.Add<StripGuest>();
            // Row of trucks that drives by between the strip and the spectators.
            GameObject convoy = new("Convoy", strip);
            convoy.Position = OnGround(level, strip, -15, -50);
            convoy.Add<StripConvoy>();
        }
        strip.Active = true;
    }

    static DragLaneManager AddLane(LevelFile level, GameObject strip, int side, float length)
    {
        GameObject made = new(side < 0 ? "LeftLane" : "RightLane", strip)
        {
            LocalPosition = new Vector3(side * Aside, 0, 0),
        };
        DragLaneManager lane = made.Add<DragLaneManager>();
        AddBeam(level, lane, -0.55f, 0.1f).isPre = true;
        AddBeam(level, lane, 0, 0.1f);
        AddBeam(level, lane, length / 2 + 2, length - 8).isBusy = true;
        AddBeam(level, lane, length + 1, 2).isFinish = true;
        lane.start = AddStart(level, strip, side * Aside);
        GameObject tree = Place(level, "Props/DragTree", strip, side * Roadside, TreeAhead);
        // The lights are turned a little to the vehicle that waits in the lane.
        tree.LocalEulerAngles = new Vector3(0, side * 18, 0);
        lane.PreStage = Lamps("PreStage");
        lane.Stage = Lamps("Stage");
        lane.Ambers = [Lamps("Amber0"), Lamps("Amber1"), Lamps("Amber2")];
        lane.Green = Lamps("Green");
        lane.Red = Lamps("Red", "Red2", "Red3");
        lane.Blue = Lamps("Blue", "Blue2");
        GameObject board = Place(
            level,
            "Props/DragBoard",
            strip,
            side * BoardAside,
            length + BoardAhead
        );
        board.LocalEulerAngles = new Vector3(0, side * 12, 0);
        GameObject face = new("Display", board) { LocalPosition = new Vector3(0, 3.52f, -0.09f) };
        lane.Timers = [face.Add<DragDisplay>()];
        return lane;

        MeshRenderer[] Lamps(params string[] names) =>
            [.. names.Select(name => tree.Find(name)!.Get<MeshRenderer>()!)];
    }

    /// <summary>
    /// Adds the place in which a vehicle waits for the green light. Other vehicles that drive into it are moved behind the
    /// strip.
    /// </summary>
    static BadBoyDetector AddStart(LevelFile level, GameObject strip, float x)
    {
        GameObject made = new("Start", strip, false) { Layer = Layers.IgnoreRays };
        made.Position = OnGround(level, strip, x, -VehicleLength / 2) + new Vector3(0, 1.2f, 0);
        BoxCollider room = made.Add<BoxCollider>();
        (room.IsTrigger, room.Size) = (true, new Vector3(Wide - 0.5f, 2.4f, VehicleLength));
        BadBoyDetector detector = made.Add<BadBoyDetector>();
        detector.BadBoySpot = new GameObject("Outside", strip);
        detector.BadBoySpot.Position = OnGround(level, strip, x, -Queue);
        return detector;
    }

    static GameObject Place(LevelFile level, string path, GameObject strip, float x, float z)
    {
        GameObject made = ModelTemplates.LoadOrStandIn(path).Copy(strip);
        made.Position = OnGround(level, strip, x, z);
        return made;
    }

    static Vector3 OnGround(LevelFile level, GameObject strip, float x, float z)
    {
        Vector3 place = strip.TransformPoint(new Vector3(x, 0, z));
        return place with { Y = level.HeightAt(place.X, place.Z) };
    }

    static PreStageTrigger AddBeam(LevelFile level, DragLaneManager lane, float z, float deep)
    {
        GameObject made = new("Beam", lane.Object) { Layer = Layers.IgnoreRays };
        Vector3 place = lane.Object.TransformPoint(new Vector3(0, 0, z));
        made.Position = place with { Y = level.HeightAt(place.X, place.Z) + 0.6f };
        BoxCollider room = made.Add<BoxCollider>();
        // Trigger boxes that are long are also higher, because the ground rises and falls along them.
        (room.IsTrigger, room.Size) = (true, new Vector3(Wide, deep > 10 ? 14 : 2.4f, deep));
        PreStageTrigger beam = made.Add<PreStageTrigger>();
        beam.myLane = lane;
        return beam;
    }

    /// <summary>Paints a line across the road that follows the height of the ground.</summary>
    static void AddLine(LevelFile level, GameObject strip, float z, float wide)
    {
        const int pieces = 44;
        const float half = 4.1f;
        List<Vector3> points = [];
        List<int> corners = [];
        for (int i = 0; i <= pieces; i++)
        {
            for (int edge = 0; edge < 2; edge++)
            {
                float x = 2 * half * i / pieces - half;
                Vector3 place = OnGround(level, strip, x, z + edge * wide);
                points.Add(strip.InverseTransformPoint(place + new Vector3(0, 0.022f, 0)));
            }
            if (i == 0)
                continue;
            int a = 2 * i;
            corners.AddRange([a - 2, a - 1, a, a - 1, a + 1, a]);
        }
        GameObject line = new("Line", strip);
        MeshRenderer shown = line.Add<MeshRenderer>();
        shown.Mesh = new Mesh
        {
            Name = "Line",
            Positions = [.. points],
            Normals = [.. points.Select(static _ => Vector3.UnitY)],
            Coordinates = new Vector2[points.Count],
            Parts =
            [
                [.. corners],
            ],
        };
        shown.Mesh.RecalculateBounds();
        (shown.Materials, shown.CastShadows) = ([paint], false);
    }
}
