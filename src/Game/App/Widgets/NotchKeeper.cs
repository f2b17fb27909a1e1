/*
 * Remember records the offsets of two groups of areas and then shifts the right group; Move places
 * areas relative to such a record.
 */
namespace Vostrane.Game;

/// <summary>Moves things off a notch and back, always counted from where they stood at first.</summary>
static class NotchKeeper
{
    const float EdgeMove = 60;

    public static (Vector2[] Side, Vector2[] Right) Remember(RectArea[] side, RectArea[] right)
    {
        Vector2[] offsets = [.. side.Select(static a => a.Offset)];
        Vector2[] rights = [.. right.Select(static a => a.Offset)];
        // This comes after the copying, so the returned offsets are the unshifted ones.
        foreach (RectArea area in right)
            area.Offset -= new Vector2(EdgeMove, 0);
        return (offsets, rights);
    }

    public static void Move(RectArea[] areas, Vector2[] offsets, float by)
    {
        // Without a matching record, nothing moves.
        if (offsets.Length != areas.Length)
            return;
        for (int i = 0; i < areas.Length; i++)
            if (areas[i] != null)
                areas[i].Offset = offsets[i] + new Vector2(by, 0);
    }
}
