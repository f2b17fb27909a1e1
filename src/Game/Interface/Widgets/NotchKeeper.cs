namespace Vostrane.Game;

/// <summary>Moves things off a notch and back, always counted from where they stood at first.</summary>
static class NotchKeeper
{
    /// <summary>How far things stand off the right edge where it is round.</summary>
    public const float EdgeMove = 60;

    public static Vector2[] Remember(RectArea[] areas) => [.. areas.Select(static a => a.Offset)];

    public static void Move(RectArea[] areas, Vector2[] offsets, float by)
    {
        if (offsets.Length != areas.Length)
            return;
        for (int i = 0; i < areas.Length; i++)
            if (areas[i] != null)
                areas[i].Offset = offsets[i] + new Vector2(by, 0);
    }
}
