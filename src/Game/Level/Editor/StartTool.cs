namespace Vostrane.Game;

/// <summary>
/// Editor tool that sets the start and the finish: press at the position, then drag in the direction of travel. In online
/// rooms, the other vehicles start in rows behind the first.
/// </summary>
public sealed class StartTool(LevelEditor editor) : ITool
{
    /// <summary>
    /// Number of vehicles in an online room. They start in rows, <see cref="Gap"/> metres behind and <see cref="Aside"/>
    /// metres beside each other.
    /// </summary>
    const int Vehicles = 10;
    const float Gap = 8;
    const float Aside = 4;

    /// <summary>Radius in metres around a starting position that must be free of objects.</summary>
    const float Room = 3;

    /// <summary>
    /// Greatest depth of water in metres at a starting position. Where it is deeper, a free position is searched within <see
    /// cref="Farthest"/> metres.
    /// </summary>
    const float Wading = 0.4f;
    const float Farthest = 60;

    /// <summary>Number of rows, including the first, that are searched for free starting positions.</summary>
    const int Rows = 30;

    /// <summary>Width, height and depth of the finish, in metres.</summary>
    static readonly Vector3 finishSize = new(11, 6, 3);
    const string Finish = "finish";

    bool setsFinish;
    Vector3 place;
    float heading;

    public string Name => "EditorStarts";
    public string Icon => "flag";

    public IReadOnlyList<ToolOption> Options =>
        field ??= [
            ToolOption.Choice(
                "EditorKind",
                ["EditorStart", "EditorFinish"],
                () => setsFinish ? 1 : 0,
                value => setsFinish = value == 1
            ),
        ];

    LevelFile Level => editor.Draft.Level;

    public void Hover(Spot spot)
    {
        if (setsFinish || Level.Starts.Count == 0)
        {
            Mark(spot.Ground, Camera.Main!.Object.EulerAngles.Y);
            return;
        }
        LevelPoint first = Level.Starts[0];
        Mark(first.Position, first.Heading);
    }

    void Mark(Vector3 at, float way)
    {
        (float sin, float cos) = MathF.SinCos(way * Angles.ToRadians);
        editor.Marks.ShowLine([at, at + new Vector3(sin, 0, cos) * Gap]);
        editor.Marks.ShowChosen(at, Room);
    }

    public void Press(Spot spot)
    {
        place = spot.Ground;
        heading = Camera.Main!.Object.EulerAngles.Y;
    }

    public void Drag(Spot spot, float seconds)
    {
        Vector3 way = spot.Ground - place;
        if (new Vector2(way.X, way.Z).Length() > 1)
            heading = (MathF.Atan2(way.X, way.Z) / Angles.ToRadians + 360) % 360;
        Mark(place, heading);
    }

    public void Release()
    {
        if (setsFinish)
            SetFinish();
        else
            SetStarts();
    }

    void SetFinish()
    {
        Level.Zones.RemoveAll(static zone => zone.Kind == Finish);
        Vector3 top = place + new Vector3(0, finishSize.Y, 0);
        Level.Zones.Add(new LevelVolume(Finish, top, finishSize, heading, []));
    }

    void SetStarts()
    {
        Level.Starts.Clear();
        (float sin, float cos) = MathF.SinCos(heading * Angles.ToRadians);
        Vector3 ahead = new(sin, 0, cos);
        Vector3 right = new(cos, 0, -sin);
        for (int i = 0; i < 2 * Rows && Level.Starts.Count < Vehicles; i++)
        {
            Vector3 at = place - ahead * (i / 2 * Gap) + right * (i % 2 * Aside);
            if (i == 0 || IsFree(at))
                Level.Starts.Add(
                    new LevelPoint(
                        at with
                        {
                            Y = editor.Ground.HeightAt(at.X, at.Z) + 0.1f,
                        },
                        heading
                    )
                );
        }
    }

    /// <summary>
    /// Whether a starting position is inside the level, out of deep water and free of objects. Plants don't matter, as they
    /// are removed.
    /// </summary>
    bool IsFree(Vector3 at)
    {
        if (at.X < Room || at.Z < Room || at.X > Level.Size - Room || at.Z > Level.Size - Room)
            return false;
        float height = editor.Ground.HeightAt(at.X, at.Z);
        return !Level.Places.Exists(place =>
                Apart(place.Position) < ThingCatalogue.RadiusOf(place.Path) * place.Scale + Room
            )
            && !Level.Waters.Exists(water =>
                water.Position.Y > height + Wading
                && Apart(water.Position) < new Vector2(water.Size.X, water.Size.Z).Length() / 2
            );

        float Apart(Vector3 other) => Vector2.Distance(new(other.X, other.Z), new(at.X, at.Z));
    }

    /// <summary>Finds the free starting position nearest to the wanted one; returns the wanted one if there is none nearby.</summary>
    public LevelPoint FreePlaceNear(LevelPoint wanted)
    {
        for (float away = 0; away < Farthest; away += Room)
        for (int turn = 0; turn < 12; turn++)
        {
            (float sin, float cos) = MathF.SinCos(turn * MathF.Tau / 12);
            Vector3 at = wanted.Position + new Vector3(sin, 0, cos) * away;
            if (IsFree(at))
                return wanted with
                {
                    Position = at with { Y = editor.Ground.HeightAt(at.X, at.Z) },
                };
        }
        return wanted;
    }

    public void Leave()
    {
        editor.Marks.ShowLine([]);
        editor.Marks.ShowChosen(default, 0);
    }
}
