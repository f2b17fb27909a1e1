using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// A build's suspension: the types of its axles and the values of their sliders. All changes to them go through these
/// methods.
/// </summary>
public partial class VehiclePreset
{
    public void FitAxles(SuspensionTypes front, SuspensionTypes rear) =>
        (frontSuspensionType, rearSuspensionType) = (front, rear);

    public void OwnAxles(SuspensionTypes front, SuspensionTypes rear) =>
        ownedFrontSuspensions[(int)front] = ownedRearSuspensions[(int)rear] = true;

    /// <summary>Sets the slider values of springs, dampers and geometry for both axles.</summary>
    public void SetSuspension(float[] front, float[] rear)
    {
        (frontSuspensionSetup, rearSuspensionSetup) = (front, rear);
        hasNewSuspensionValues = true;
    }
}
