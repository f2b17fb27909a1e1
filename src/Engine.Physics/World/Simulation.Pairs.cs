using System.Reflection;
using Jitter2.Collision;

namespace Vostrane.Engine;

static partial class Simulation
{
    /// <summary>Room for twice as many neighbours as may touch at once; beyond that the library makes more by itself.</summary>
    const int RoomForPairs = 1024;

    /// <summary>
    /// The library keeps room for thousands of pairs of neighbours and walks through all of it in each step, where a level
    /// has some thirty. It has no setting for that.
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
