namespace Vostrane.Game;

/// <summary>
/// Editor tool that paints the terrain with one of the level's ground layers, everywhere or only on steep or flat ground.
/// </summary>
public sealed class PaintTool(LevelEditor editor) : ITool
{
    enum Where
    {
        Everywhere,
        Flat,
        Steep,
    }

    /// <summary>
    /// Slope in degrees above which ground counts as steep. The next value is the range in degrees over which the paint fades
    /// out.
    /// </summary>
    const float Steepness = 26;
    const float Blend = 8;

    const float Smallest = 1.5f;
    const float Largest = 120;

    int layer;
    Where where;
    float size = 8;
    float strength = 0.7f;

    public string Name => "EditorPaint";
    public string Icon => "paint";
    public float Reach => size;

    public IReadOnlyList<ToolOption> Options =>
        field ??= [
            ToolOption.Choice(
                "EditorGround",
                [.. editor.Draft.Level.Layers.Select(static l => "Ground" + l.Name)],
                () => layer,
                value => layer = value
            ),
            ToolOption.Choice(
                "EditorWhere",
                [.. Enum.GetNames<Where>().Select(static name => "Editor" + name)],
                () => (int)where,
                value => where = (Where)value
            ),
            new("EditorSize", Smallest, Largest, () => size, value => size = value),
            new("EditorStrength", 0.05f, 1, () => strength, value => strength = value),
        ];

    public void Turn(float steps) =>
        size = Math.Clamp(size * MathF.Pow(1.15f, steps), Smallest, Largest);

    public void Drag(Spot spot, float seconds)
    {
        Vector2 middle = new(spot.Ground.X, spot.Ground.Z);
        float part = 1 - MathF.Exp(-12 * strength * seconds);
        editor.Ground.Paint(
            spot.Ground,
            size,
            layer,
            (x, z) =>
            {
                float share =
                    part * EditedGround.Falloff(Vector2.Distance(new Vector2(x, z), middle) / size);
                if (share <= 0 || where == Where.Everywhere)
                    return share;
                float steep = Maths.Clamp01(
                    (editor.Ground.SlopeAt(x, z) - Steepness) / Blend + 0.5f
                );
                return share * (where == Where.Steep ? steep : 1 - steep);
            }
        );
    }
}
