using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Size changes of a vehicle by suspension type: how many metres higher, wider and longer it is than with a simple
/// suspension.
/// </summary>
public static class SuspensionSizes
{
    static (float Lift, float Width, float Stretch) Of(SuspensionTypes type) =>
        type switch
        {
            SuspensionTypes.ProSolidAxleLeaf => (0.08f, 0.01f, 0),
            SuspensionTypes.ProSolidAxleCoilover => (0.1f, 0.02f, 0),
            SuspensionTypes.CompSolidAxleCoilover => (0.16f, 0.04f, 0.02f),
            SuspensionTypes.CompSolidAxleTrophy => (0.14f, 0.09f, 0.06f),
            SuspensionTypes.CompSolidAxleLeafHD => (0.1f, 0.05f, 0),
            SuspensionTypes.CompSolidAxleCoiloverHD => (0.12f, 0.07f, 0.02f),
            SuspensionTypes.MonsterSolidAxleCoiloverHD => (0.5f, 0.2f, 0.08f),
            SuspensionTypes.ProIndependent or SuspensionTypes.ProTractionBeamIndependent => (
                0.06f,
                0.03f,
                0
            ),
            SuspensionTypes.CompIndependent or SuspensionTypes.CompTractionBeamIndependent => (
                0.12f,
                0.08f,
                0.03f
            ),
            _ => (0, 0, 0),
        };

    /// <summary>
    /// Lift, width and length in metres to add when a vehicle that was modelled with one suspension type gets another.
    /// </summary>
    public static (float Lift, float Width, float Stretch) Change(
        SuspensionTypes from,
        SuspensionTypes to
    )
    {
        (float lift, float width, float stretch) = Of(to);
        (float oldLift, float oldWidth, float oldStretch) = Of(from);
        return (lift - oldLift, width - oldWidth, stretch - oldStretch);
    }
}
