namespace Vostrane.Game;

/// <summary>
/// Editor tool for water and mud. Ponds and mud are dragged from their centre to the shore, and a pond's basin is dug if
/// necessary. Rivers are drawn along their course.
/// </summary>
public sealed class WaterTool(LevelEditor editor) : ITool
{
    enum Kind
    {
        Pond,
        River,
        Mud,
    }

    const float SmallestPond = 4;

    /// <summary>
    /// Smallest side length in metres of a patch of mud. The next value, LargestMud, is the greatest. The mud's mesh is made
    /// for sizes between the two.
    /// </summary>
    const float SmallestMud = 4;
    const float LargestMud = 12;

    /// <summary>Height difference in metres between a pond's surface and the lowest point of its shore.</summary>
    const float BelowShore = 0.25f;

    /// <summary>Fraction of a pond's radius that is under water; the rest is its shore.</summary>
    const float Basin = 0.9f;

    /// <summary>How far the ground is shaped beyond a pond's radius, in metres: higher land slopes down to the shore.</summary>
    const float Bank = 14;

    /// <summary>Distance in metres between the stored points of a river while it is drawn.</summary>
    const float CourseStep = 8;

    Kind kind;
    float depth = 0.8f;
    float width = 7;
    Vector3 middle;
    float radius;
    readonly List<Vector3> course = [];

    public string Name => "EditorWater";
    public string Icon => "drop";

    public IReadOnlyList<ToolOption> Options =>
        field ??= [
            ToolOption.Choice(
                "EditorKind",
                [.. Enum.GetNames<Kind>().Select(static name => "Editor" + name)],
                () => (int)kind,
                value => kind = (Kind)value
            ),
            new("EditorWidth", 3, 24, () => width, value => width = value)
            {
                IsShown = () => kind == Kind.River,
            },
            new("EditorDepth", 0, 4, () => depth, value => depth = value)
            {
                IsShown = () => kind != Kind.Mud,
            },
        ];

    public float Reach => kind == Kind.River ? width / 2 : 0;

    public void Turn(float steps) => width = Math.Clamp(width * MathF.Pow(1.15f, steps), 3, 24);

    public void Press(Spot spot)
    {
        (middle, radius) = (spot.Ground, 0);
        course.Clear();
        course.Add(spot.Ground);
    }

    public void Drag(Spot spot, float seconds)
    {
        if (kind == Kind.River)
        {
            if (Vector3.Distance(course[^1], spot.Ground) > CourseStep)
                course.Add(spot.Ground);
            editor.Marks.ShowLine([.. course, spot.Ground]);
            return;
        }
        radius = Vector2.Distance(new(spot.Ground.X, spot.Ground.Z), new(middle.X, middle.Z));
        radius =
            kind == Kind.Mud
                ? Math.Clamp(radius, SmallestMud / 2, LargestMud / 2)
                : MathF.Max(radius, SmallestPond);
        editor.Marks.ShowChosen(middle, radius);
    }

    public void Release()
    {
        editor.Marks.ShowChosen(default, 0);
        editor.Marks.ShowLine([]);
        if (kind == Kind.River)
            new RiverBed(editor).Dig(course, width, depth);
        if (radius <= 0)
            return;
        if (kind == Kind.Mud)
            AddMud();
        else
            AddPond();
    }

    void AddPond()
    {
        float shore = float.MaxValue;
        for (int i = 0; i < 48; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 48);
            shore = MathF.Min(
                shore,
                editor.Ground.HeightAt(middle.X + radius * sin, middle.Z + radius * cos)
            );
        }
        float surface = shore - BelowShore;
        editor.Ground.Shape(
            middle,
            radius + Bank,
            (x, z, height, _) =>
            {
                float outward = Vector2.Distance(new(x, z), new(middle.X, middle.Z)) / radius;
                // Small bays, as no pond is a circle.
                outward += 0.2f * (Noise.Perlin(2.2f * x / radius, 2.2f * z / radius) - 0.5f);
                float share = Maths.Clamp01((Basin - outward) / 0.5f);
                float ashore = MathF.Max(outward - Basin, 0) * radius;
                return MathF.Min(
                    height,
                    surface - depth * share * (2 - share) + ashore * (0.2f + 0.08f * ashore)
                );
            }
        );
        editor.RemovePlants(place =>
            Vector2.Distance(new(place.X, place.Z), new(middle.X, middle.Z)) < radius * Basin
        );
        float wide = 2 * radius;
        editor.Draft.Level.Waters.Add(
            new LevelVolume(
                "water",
                middle with
                {
                    Y = surface,
                },
                new Vector3(wide, depth + 6, wide),
                0,
                []
            )
        );
    }

    void AddMud()
    {
        // Flattens the ground around the mud, because its surface is flat.
        editor.Ground.Shape(
            middle,
            radius * 2.2f,
            (_, _, height, share) => height + (middle.Y - height) * share
        );
        float wide = 2 * radius;
        editor.Draft.Level.Muds.Add(
            new LevelVolume(
                "mud",
                middle - new Vector3(0, 0.03f, 0),
                new Vector3(wide, 0.5f, wide),
                0,
                []
            )
        );
    }
}
