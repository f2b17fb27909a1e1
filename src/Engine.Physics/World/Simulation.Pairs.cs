using System.Reflection;
using Jitter2.Collision;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Room for twice as many neighbours as may touch at once; beyond that the library makes more by itself.</summary>
    const int RoomForPairs = 1024;

    /// <summary>
    /// Shrinks the library's table of neighbouring pairs: it has room for thousands and is walked through in each step,
    /// where a level has some thirty. There is no setting for it.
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
