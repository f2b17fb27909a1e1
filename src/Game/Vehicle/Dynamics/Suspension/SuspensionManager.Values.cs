/*
 * Applies changed suspension values to axles that already stand, without loading models.
 * RefreshVals starts RefresherOfVals, which waits for readyToRefresh, adjusts the parts of both
 * axles through PlaceFrameParts, sets the shaft offsets and then calls back. On an inactive object
 * nothing starts, and the callback is not invoked.
 */
using System.Collections;

namespace Vostrane.Game;

public partial class SuspensionManager
{
    /// <summary>Applies changed suspension values as soon as the axles are built; then calls back.</summary>
    public void RefreshVals(Action? onComplete)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(RefresherOfVals(onComplete));
    }

    IEnumerator RefresherOfVals(Action? onComplete)
    {
        while (!readyToRefresh)
            yield return null;
        PlaceFrameParts(true);
        PlaceFrameParts(false);
        // True lowers the shafts again when portal axles have been removed.
        RaiseShafts(axleDriveshafts, carUpgrader!.SuspensionFitting.frontSuspensionValues, true);
        RaiseShafts(axleDriveshaftsRear, carUpgrader.SuspensionFitting.rearSuspensionValues, true);
        onComplete?.Invoke();
    }

    void PlaceFrameParts(bool front)
    {
        GameObject? axle = front
            ? FrontAxleParents[(int)FrontSuspensionType]
            : RearAxleParents[(int)RearSuspensionType];
        if (axle == null || axle!.GetInChildren<AxleRefs>(true) is not { } refs)
            return;
        refs.OffsetForNegativeStretch(StretchOf(front), front, out bool moved, false);
        if (!front)
            refs.OffsetForNegativeStretch(
                carUpgrader!.WheelFitting.attachmentRearStretch,
                false,
                out moved,
                true
            );
        float height = carUpgrader!.SuspensionFitting.HeightOf(front);
        if (refs.diffDropBox != null)
        {
            // Starts from the present position only if the offset reported a move; for the rear,
            // the second call decides. At height -1 the box then rises by 2 * 0.25 = 0.5.
            Vector3 from = moved ? refs.diffDropBox!.LocalPosition : refs.diffDropBoxDefPos;
            refs.diffDropBox!.LocalPosition =
                from + new Vector3(0, (1 - height) * (height > 0 ? 0.075f : 0.25f), 0);
        }
        refs.EnableRearWheelSteer(HasRearSteer);
        refs.ScaleLeafWidths(
            carUpgrader.SuspUpgradeLevel,
            carUpgrader.SuspensionFitting.HeightOf(true)
        );
        if (!front)
            vehicleInfo!.RearCollidersToDisableAtSpeed = refs.collidersToDisableAtHighSpeed;
    }
}
