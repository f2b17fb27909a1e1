namespace Vostrane.Game;

/// <summary>
/// Editor tool that shapes the terrain: raises, lowers, smooths, flattens or roughens it, builds ramps, or loads all heights
/// from a file.
/// </summary>
public sealed class SculptTool(LevelEditor editor) : ITool
{
    enum Mode
    {
        Raise,
        Lower,
        Smooth,
        Flatten,
        Roughen,
        Ramp,
        FromFile,
    }

    const float Smallest = 2;
    const float Largest = 120;

    Mode mode;
    float size = 14;
    float strength = 0.5f;

    /// <summary>
    /// Index of the selected height file. The next field is the difference in metres between the lowest and the highest
    /// ground that is made from it.
    /// </summary>
    int file;
    float range = 60;

    /// <summary>Position where the mouse button was pressed. Flattening uses its height; a ramp starts there.</summary>
    Vector3 from;
    Vector3 to;

    public string Name => "EditorSculpt";
    public string Icon => "mountain";
    public float Reach => mode == Mode.FromFile ? 0 : size;

    public IReadOnlyList<ToolOption> Options => mode == Mode.FromFile ? [Brush, .. File] : Brushes;

    ToolOption Brush =>
        ToolOption.Choice(
            "EditorShape",
            [.. Enum.GetNames<Mode>().Select(static name => "Editor" + name)],
            () => (int)mode,
            value => mode = (Mode)value
        );

    IEnumerable<ToolOption> File
    {
        get
        {
            IReadOnlyList<string> files = HeightsFile.All;
            if (files.Count > 0)
            {
                file = Math.Min(file, files.Count - 1);
                yield return ToolOption.Choice("EditorFile", files, () => file, v => file = v);
                yield return new("EditorHeight", 5, 300, () => range, value => range = value);
                yield return ToolOption.Button("EditorTakeHeights", () => Take(files[file]));
            }
            yield return ToolOption.Button("EditorHeightsFolder", static () => { }) with
            {
                Folder = HeightsFile.Folder,
                Help = Labels.T("EditorHeightsFolderHelp"),
            };
        }
    }

    /// <summary>Replaces the heights of the whole level with those from a file. The level's lowest height stays the same.</summary>
    void Take(string name)
    {
        LevelFile level = editor.Draft.Level;
        if (HeightsFile.Read(name, level.HeightSide, level.Size) is not { } land)
        {
            Notices.Current?.TellInPassing(Labels.T("EditorBadHeights"));
            return;
        }
        float lowest = level.Heights.Range.X;
        editor.Do(
            "EditorTakeHeights",
            () =>
                editor.Ground.Shape(
                    Vector2.Zero,
                    new Vector2(level.Size),
                    static (_, _) => 1,
                    (x, z, _, _) => lowest + range * land.At(x, z)
                )
        );
    }

    IReadOnlyList<ToolOption> Brushes =>
        field ??= [
            Brush,
            new("EditorSize", Smallest, Largest, () => size, value => size = value),
            new("EditorStrength", 0.05f, 1, () => strength, value => strength = value)
            {
                IsShown = () => mode != Mode.Ramp,
            },
        ];

    public void Turn(float steps) =>
        size = Math.Clamp(size * MathF.Pow(1.15f, steps), Smallest, Largest);

    public void Press(Spot spot) => from = to = spot.Ground;

    public void Drag(Spot spot, float seconds)
    {
        to = spot.Ground;
        if (mode == Mode.FromFile)
            return;
        if (mode == Mode.Ramp)
        {
            editor.Marks.ShowLine([from, to]);
            return;
        }
        // Larger brushes change the height faster, so that a large hill takes about as long as a small bump.
        float metres = (0.6f + 0.35f * size) * strength * seconds;
        float part = 1 - MathF.Exp(-6 * strength * seconds);
        EditedGround ground = editor.Ground;
        ground.Shape(
            to,
            size,
            mode switch
            {
                Mode.Raise => (_, _, height, share) => height + metres * share,
                Mode.Lower => (_, _, height, share) => height - metres * share,
                Mode.Smooth => (x, z, height, share) =>
                    height + (ground.MeanAround(x, z) - height) * MathF.Min(2 * part, 1) * share,
                Mode.Flatten => (_, _, height, share) => height + (from.Y - height) * part * share,
                _ => (x, z, height, share) => height + Bump(x, z) * metres * 0.5f * share,
            }
        );
    }

    /// <summary>Random unevenness at a position, around 0: bumps of about 5 and 2 metres in width, which vehicles can feel.</summary>
    static float Bump(float x, float z) =>
        2 * Noise.Perlin(x / 5.3f, z / 5.3f) + Noise.Perlin(x / 1.9f, z / 1.9f) - 1.5f;

    public void Release()
    {
        editor.Marks.ShowLine([]);
        if (mode == Mode.Ramp)
            BuildRamp();
    }

    void BuildRamp()
    {
        Vector2 start = new(from.X, from.Z);
        Vector2 way = new Vector2(to.X, to.Z) - start;
        float length = way.Length();
        if (length < 1)
            return;
        float half = size / 2;
        // Gentle slopes lead down from the ramp on both sides, so the terrain also changes beside it: up to the ramp's full
        // width from its middle line.
        Vector2 reach = new(size);
        editor.Ground.Shape(
            Vector2.Min(start, start + way) - reach,
            Vector2.Max(start, start + way) + reach,
            (x, z) =>
            {
                Vector2 at = new Vector2(x, z) - start;
                float along = Maths.Clamp01(Vector2.Dot(at, way) / (length * length));
                float aside = Vector2.Distance(at, way * along);
                float share = Maths.Clamp01(1 - (aside - half) / half);
                return share * share * (3 - 2 * share);
            },
            (x, z, height, share) =>
            {
                float along = Vector2.Dot(new Vector2(x, z) - start, way) / (length * length);
                float top = Maths.Lerp(from.Y, to.Y, Maths.Clamp01(along));
                return height + (top - height) * share;
            }
        );
    }
}
