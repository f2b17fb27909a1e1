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

    /// <summary>Adds a ready-made suspension set-up to those that the player owns.</summary>
    internal void OwnSetup(SuspensionBuildStyle style)
    {
        ownedPrebuiltSuspensions ??= [];
        if (style != SuspensionBuildStyle.User && !ownedPrebuiltSuspensions.Contains(style))
            ownedPrebuiltSuspensions.Add(style);
    }

    /// <summary>
    /// Used for builds that are delivered with the game. If an axle has another suspension than the model's stock one, the
    /// build keeps only that suspension and no longer owns others for this axle. It also no longer owns any ready-made
    /// suspension set-ups.
    /// </summary>
    internal void GiveUpSpareSuspensions()
    {
        if (IsKnownModel)
        {
            KeepFitted(
                ownedFrontSuspensions,
                frontSuspensionType,
                DefaultAttachmentData.DefaultFrontSuspension[modelId]
            );
            KeepFitted(
                ownedRearSuspensions,
                rearSuspensionType,
                DefaultAttachmentData.DefaultRearSuspension[modelId]
            );
        }
        ownedPrebuiltSuspensions = [];

        static void KeepFitted(bool[]? owned, SuspensionTypes fitted, SuspensionTypes stock)
        {
            for (int type = 0; fitted != stock && type < (owned?.Length ?? 0); type++)
                owned![type] &= type == (int)fitted;
        }
    }

    /// <summary>Saves how the vehicle stands at rest, so that it can be shown correctly before it has settled.</summary>
    /// <param name="front">Compression of the front springs, from 0 to 1.</param>
    /// <param name="rear">Compression of the rear springs, from 0 to 1.</param>
    /// <param name="rake">Pitch of the body in degrees.</param>
    public void NoteRest(float front, float rear, float rake) =>
        (frontCompressionAtRest, rearCompressionAtRest, rakeAngleAtRest) = (front, rear, rake);

    /// <summary>Sets the slider values of springs, dampers and geometry for both axles.</summary>
    public void SetSuspension(float[] front, float[] rear)
    {
        (frontSuspensionSetup, rearSuspensionSetup) = (front, rear);
        hasNewSuspensionValues = true;
    }
}
