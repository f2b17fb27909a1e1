namespace Vostrane.Game;

/// <summary>
/// Editor tool for roads. Each click extends the road, points can be dragged, and the mouse wheel raises or lowers a point
/// for a dam or cutting. Only the points are stored, so moving a road restores the land below it.
/// </summary>
public sealed class RoadTool(LevelEditor editor) : ITool
{
    /// <summary>
    /// Distance in metres from a road's point within which the mouse can grab it. For each metre between the camera and the
    /// ground under the mouse, GripFar metres are added.
    /// </summary>
    const float Grip = 3;
    const float GripFar = 0.02f;

    const float PointsApart = 20;

    /// <summary>Height in metres by which one step of the mouse wheel raises a road point.</summary>
    const float Rise = 0.5f;

    RoadNodeType type = RoadNodeType.Dirt;

    /// <summary>Index of the appearance that the player chose last for each type of road. New roads of that type get it.</summary>
    readonly int[] looks = new int[2];

    int Look
    {
        get => looks[(int)type];
        set => looks[(int)type] = value;
    }

    /// <summary>
    /// Index of the road being edited; -1 for none. The next field, point, is the index of that road's point that the mouse
    /// is dragging; -1 for none.
    /// </summary>
    int road = -1;
    int point = -1;

    /// <summary>
    /// Index of the road under the mouse, which needn't be the one that is being edited; -1 for none. The next field is the
    /// index of that road's point under the mouse.
    /// </summary>
    int overRoad = -1;
    int over = -1;

    /// <summary>
    /// A point that was clicked on an existing road, from which the next click begins a new road. Null if the next click
    /// extends the road that is being edited.
    /// </summary>
    Vector3? fork;

    /// <summary>Whether the last click extended the road that is being edited. A click on another road then joins the two.</summary>
    bool isExtending;

    public string Name => "EditorRoad";
    public string Icon => "road";

    List<LevelRoad> Roads => editor.Draft.Level.Roads;

    public IReadOnlyList<ToolOption> Options =>
        [
            ToolOption.Choice(
                "EditorRoadType",
                ["EditorPrimary", "EditorDirt"],
                () => (int)type,
                value => Become((RoadNodeType)value, looks[value])
            ),
            ToolOption.Choice(
                "EditorLook",
                [
                    .. Enumerable
                        .Range(0, LevelRoad.Looks)
                        .Select(index => RoadLook.Of(type, index).Name),
                ],
                () => Look,
                value => Become(type, value)
            ),
            ToolOption.Button("EditorNewRoad", BeginAnew),
        ];

    void BeginAnew() => (road, point, fork, isExtending) = (-1, -1, null, false);

    /// <summary>Sets the type and appearance that new roads will have. If a road is being edited, it gets them, too.</summary>
    void Become(RoadNodeType newType, int newLook)
    {
        (type, Look) = (newType, newLook);
        if (road >= 0 && road < Roads.Count)
            editor.Do(Name, () => Roads[road] = Roads[road] with { Type = type, Look = Look });
    }

    public void Hover(Spot spot)
    {
        (overRoad, over) = (-1, -1);
        float nearest = Grip + GripFar * Vector3.Distance(spot.Eye, spot.Ground);
        for (int i = 0; i < Roads.Count; i++)
        for (int k = 0; k < Roads[i].Points.Count; k++)
        {
            Vector3 at = Roads[i].Points[k];
            float far = Vector2.Distance(new(at.X, at.Z), new(spot.Ground.X, spot.Ground.Z));
            if (far < nearest)
                (overRoad, over, nearest) = (i, k, far);
        }
        if (overRoad < 0 && fork is { } start)
        {
            editor.Marks.ShowLine([start, spot.Ground]);
            editor.Marks.ShowChosen(spot.Ground, 1.5f);
        }
        else
            Mark(spot.Ground, overRoad >= 0 ? overRoad : road, over);
    }

    static bool Has(List<LevelRoad> roads, int road, int point) =>
        road >= 0 && road < roads.Count && point >= 0 && point < roads[road].Points.Count;

    void Mark(Vector3 mouse, int road, int point)
    {
        if (road < 0 || road >= Roads.Count)
        {
            editor.Marks.ShowLine([]);
            editor.Marks.ShowChosen(mouse, 1.5f);
            return;
        }
        List<Vector3> points = Roads[road].Points;
        bool goesOn = point < 0 && points.Count > 0;
        editor.Marks.ShowLine(Track.Through(goesOn ? [.. points, mouse] : points, 4));
        editor.Marks.ShowChosen(
            point >= 0 && point < points.Count ? points[point] : mouse,
            point >= 0 ? 2.5f : 1.5f
        );
    }

    public void Press(Spot spot)
    {
        Hover(spot);
        if (Has(Roads, overRoad, over))
        {
            if (isExtending && overRoad != road && road >= 0 && road < Roads.Count)
            {
                Extend(Roads[overRoad].Points[over]);
                BeginAnew();
                return;
            }
            (road, point, isExtending) = (overRoad, over, false);
            (type, Look) = (Roads[road].Type, Roads[road].Look);
            fork = point < Roads[road].Points.Count - 1 ? Roads[road].Points[point] : null;
            return;
        }
        if (fork is not null || road < 0 || road >= Roads.Count)
        {
            road = Roads.Count;
            Roads.Add(new LevelRoad(type, Look, fork is { } start ? [start] : []));
        }
        Extend(OnLand(spot.Ground));
        (point, fork, isExtending) = (Roads[road].Points.Count - 1, null, true);
    }

    /// <summary>Extends the road that is being edited to a new end point.</summary>
    void Extend(Vector3 place)
    {
        List<Vector3> points = [.. Roads[road].Points];
        if (points.Count > 0)
            points.AddRange(Between(points[^1], place));
        points.Add(place);
        Change(points);
    }

    /// <summary>
    /// Returns road points to add between two clicks that are far apart, so that the road follows the hills instead of
    /// cutting through them.
    /// </summary>
    IEnumerable<Vector3> Between(Vector3 from, Vector3 to)
    {
        int parts = (int)(Vector3.Distance(from, to) / PointsApart);
        for (int i = 1; i < parts; i++)
            yield return OnLand(Vector3.Lerp(from, to, (float)i / parts));
    }

    public void Drag(Spot spot, float seconds)
    {
        if (!Has(Roads, road, point))
            return;
        Vector3 before = Roads[road].Points[point];
        if (Vector2.Distance(new(before.X, before.Z), new(spot.Ground.X, spot.Ground.Z)) > 0.3f)
        {
            float above = before.Y - OnLand(before).Y;
            List<Vector3> points = [.. Roads[road].Points];
            points[point] = OnLand(spot.Ground) + new Vector3(0, above, 0);
            Change(points);
            if (fork is not null)
                fork = points[point];
        }
        Mark(spot.Ground, road, point);
    }

    /// <summary>Replaces the road's points with a new list, because the undo history still refers to the old one.</summary>
    void Change(List<Vector3> points) => Roads[road] = Roads[road] with { Points = points };

    /// <summary>Returns the position at the height of the natural terrain, without any road on it.</summary>
    Vector3 OnLand(Vector3 place) =>
        place with
        {
            Y = editor.Draft.Level.HeightAt(place.X, place.Z),
        };

    public void Turn(float steps)
    {
        if (!Has(Roads, overRoad, over))
            return;
        (road, point) = (overRoad, over);
        editor.Do(
            Name,
            () =>
            {
                List<Vector3> points = [.. Roads[road].Points];
                points[point] += new Vector3(0, steps * Rise, 0);
                Change(points);
            },
            true
        );
    }

    /// <summary>Removes the point under the mouse, or else the last one of the road that is worked on.</summary>
    public void Delete()
    {
        if (Has(Roads, overRoad, over))
            (road, point) = (overRoad, over);
        else if (road >= 0 && road < Roads.Count)
            point = Roads[road].Points.Count - 1;
        if (!Has(Roads, road, point))
            return;
        editor.Do(
            "EditorRemove",
            () =>
            {
                List<Vector3> points = [.. Roads[road].Points];
                points.RemoveAt(point);
                if (points.Count > 0)
                    Change(points);
                else
                    Roads.RemoveAt(road);
            }
        );
        (point, overRoad, over, fork) = (-1, -1, -1, null);
    }

    public void Leave()
    {
        if (road >= Roads.Count)
            road = -1;
        (point, overRoad, over) = (-1, -1, -1);
        editor.Marks.ShowLine([]);
        editor.Marks.ShowChosen(default, 0);
    }
}
