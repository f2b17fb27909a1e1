namespace Vostrane.Game;

/// <summary>Makes ponds, whose basin is dug where they need one, and patches of mud: pressed in the middle, dragged to the shore.</summary>
public sealed class WaterTool(LevelEditor editor) : ITool
{
    const float SmallestPond = 4;

    /// <summary>Metres along a patch of mud: its mesh is made for such sizes.</summary>
    const float SmallestMud = 4;
    const float LargestMud = 12;

    /// <summary>Metres that a pond's surface lies below the lowest place of its shore.</summary>
    const float BelowShore = 0.25f;

    /// <summary>Share of a pond's radius in which the ground is dug; the rest is its shore.</summary>
    const float Basin = 0.92f;

    bool isMud;
    float depth = 1.2f;
    Vector3 middle;
    float radius;

    public string Name => "EditorWater";
    public string Icon => "drop";

    public IReadOnlyList<ToolOption> Options =>
        field ??= [
            ToolOption.Choice(
                "EditorKind",
                ["EditorPond", "EditorMud"],
                () => isMud ? 1 : 0,
                value => isMud = value == 1
            ),
            new("EditorDepth", 0, 4, () => depth, value => depth = value)
            {
                IsShown = () => !isMud,
            },
        ];

    public void Press(Spot spot) => (middle, radius) = (spot.Ground, 0);

    public void Drag(Spot spot, float seconds)
    {
        radius = Vector2.Distance(new(spot.Ground.X, spot.Ground.Z), new(middle.X, middle.Z));
        radius = isMud
            ? Math.Clamp(radius, SmallestMud / 2, LargestMud / 2)
            : MathF.Max(radius, SmallestPond);
        editor.Marks.ShowChosen(middle, radius);
    }

    public void Release()
    {
        editor.Marks.ShowChosen(default, 0);
        if (radius <= 0)
            return;
        if (isMud)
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
            radius,
            (x, z, height, _) =>
            {
                float outward = Vector2.Distance(new(x, z), new(middle.X, middle.Z)) / radius;
                float share = Maths.Clamp01((Basin - outward) / 0.5f);
                float floor = surface - depth * share * (2 - share);
                return outward < Basin ? MathF.Min(height, floor)
                    : outward < 1
                        ? Maths.Lerp(
                            MathF.Min(height, surface),
                            height,
                            (outward - Basin) / (1 - Basin)
                        )
                    : height;
            }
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
        // A patch is flat, and so is the ground around it.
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
