using System.Reflection;
using Jitter2.Collision;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>
    /// Size of the physics library's table for pairs of objects whose bounding boxes overlap. If it gets too full, the
    /// library enlarges it.
    /// </summary>
    const int RoomForPairs = 1024;

    /// <summary>
    /// Shrinks the physics library's table of neighbouring pairs. It has room for thousands and is searched completely in
    /// each step, although a level has only about thirty pairs. As there is no setting for this, a private field is replaced.
    /// </summary>
    static void KeepFewPairs(DynamicTree tree)
    {
        const BindingFlags any =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        object? pairs = typeof(DynamicTree).GetField("potentialPairs", any)?.GetValue(tree);
        if (
            pairs?.GetType().GetField("Slots", any)
            is not { FieldType: { IsArray: true } room } slots
        )
            return;
        slots.SetValue(pairs, Array.CreateInstance(room.GetElementType()!, RoomForPairs));
    }
}
