using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Previews, buys, fits and removes parts in the workshop. Previewed parts are never stored in the build.</summary>
public partial class AttachmentManager
{
    // These tell whether the part selected in the workshop is owned, whether it is fitted, and whether it can be removed.
    public bool tempOwned => Shown != null && Build.Owns(tempType, tempAttachmentIndex);
    public bool tempInstalled => Shown != null && Build.Wears(tempType, tempAttachmentIndex);
    public bool tempUninstallable => Shown is { attachmentInfo.uninstallable: true };

    /// <summary>The part that is shown on the vehicle as a preview.</summary>
    public GameObject? previewedAttachment { get; private set; }

    public string tempName => tempType < 0 ? "" : NameOf(tempType, tempAttachmentIndex);

    public string NameOf(int category, int id) =>
        PartsOf(category).ElementAtOrDefault(id)?.attachmentName ?? "";

    AttachmentDataContainerNonSo? Shown =>
        tempType < 0 ? null : PartsOf(tempType).ElementAtOrDefault(tempAttachmentIndex);

    /// <summary>Whether a part with that id exists for this body; some ids are unused.</summary>
    public bool PartExists(int category, int id) =>
        PartsOf(category).ElementAtOrDefault(id) is { prefabPath: not "" } part
        && (vehicleInfo!.vehiclePreset is not { } build || VehicleFactory.HasPart(build, part));

    public bool HasPartsIn(int category) =>
        Enumerable.Range(0, amountsOfAttachments[category]).Any(id => PartExists(category, id));

    /// <summary>Selects the part that is bought, fitted or removed next; -1 for none.</summary>
    public void Choose(int category, int id) => (tempType, tempAttachmentIndex) = (category, id);

    /// <summary>
    /// Shows a part on the vehicle as a preview, without fitting it. The parts that it would replace are hidden meanwhile. If
    /// the part can't be fitted, the vehicle shows only the parts that it has.
    /// </summary>
    public void PreviewAttachment(int category, int id, bool blink)
    {
        StopAllFlashing();
        Choose(category, id);
        if (!PartExists(category, id))
            return;
        mockInstalled = CanBeFitted(category, id) ? WornWith(category, id) : Build.CopyOfWorn();
        StartRoutine(BringInLine(blink));
    }

    /// <summary>
    /// Adds and removes bolt-on parts until the vehicle shows the wanted set (mockInstalled). Parts that are in place already
    /// stay untouched. If <c>blink</c> is true, the previewed part then blinks.
    /// </summary>
    IEnumerator BringInLine(bool blink)
    {
        // Wait until parts that are just being added are in place, and stop if another set of parts has been requested by
        // then.
        bool[,] wanted = mockInstalled;
        while (spawning)
            yield return null;
        if (wanted != mockInstalled)
            yield break;
        bool hasSpare = false;
        for (int c = 0; c < Categories; c++)
            foreach (Attachment old in SpawnedAttachments[c].ToArray())
                if (!wanted[c, old.thisAttachmentInfo.attachmentID])
                {
                    hasSpare |= old.Object.GetInChildren<SpareTireLocation>(true) != null;
                    Despawn(c, old);
                }
        for (int c = 0; c < Categories; c++)
        for (int id = 0; id < PartsOf(c).Length; id++)
            if (wanted[c, id] && GetSpawnedAttachment(c, id) == null)
                hasSpare |=
                    TryFit(c, id) is { } part
                    && part.Object.GetInChildren<SpareTireLocation>(true) != null;
        previewedAttachment = GetSpawnedAttachment(tempType, tempAttachmentIndex)?.Object;
        Finish(hasSpare);
        if (blink && previewedAttachment != null && !ClosesBody((AttachmentCategories)tempType))
            StartFlashing(previewedAttachment);
    }

    /// <summary>Centre of the previewed part on the vehicle; null until the part is there.</summary>
    public Vector3? MiddleOfPreviewed
    {
        get
        {
            if (GetSpawnedAttachment(tempType, tempAttachmentIndex) is not { } part)
                return null;
            Bounds box = Bounds.Empty;
            foreach (MeshRenderer piece in part.Object.GetAllInChildren<MeshRenderer>(true))
                box.Include(
                    piece.LocalBounds.Transformed(
                        piece.Object.ToWorld * vehicleInfo!.Object.ToLocal
                    )
                );
            return box.IsEmpty ? null : box.Centre;
        }
    }

    /// <summary>Selects the next or previous part that can be fitted. Returns whether it skipped one that can't.</summary>
    public bool GetNextAttId(bool forwards)
    {
        bool skipped = false;
        int count = amountsOfAttachments[tempType];
        for (int step = 0; step < count; step++)
        {
            tempAttachmentIndex = (tempAttachmentIndex + (forwards ? 1 : count - 1)) % count;
            if (!IncompatibleAttachmentsExtBools[tempType, tempAttachmentIndex])
                return skipped;
            skipped |= PartExists(tempType, tempAttachmentIndex);
        }
        tempAttachmentIndex = 0;
        return skipped;
    }

    /// <summary>Returns the id of the fitted part of a category, or else of the first one that can be fitted.</summary>
    public int GetFirstInstalledAttachment(int category)
    {
        RefreshDependencies();
        if (
            Array.Find(PartsOf(category), part => Build.Wears(category, part.attachmentId)) is
            { } worn
        )
            return worn.attachmentId;
        int[] known =
        [
            .. Enumerable
                .Range(0, amountsOfAttachments[category])
                .Where(id => PartExists(category, id)),
        ];
        int first = Array.FindIndex(known, id => !IncompatibleAttachmentsExtBools[category, id]);
        return known.ElementAtOrDefault(Math.Max(0, first));
    }

    /// <summary>
    /// Fits the selected part if the rules for parts allow it, and removes those that it replaces or excludes. Saves the
    /// vehicle if <c>save</c> is true.
    /// </summary>
    public void InstallAttachment(bool save)
    {
        if (CanBeFitted(tempType, tempAttachmentIndex))
            Wear(WornWith(tempType, tempAttachmentIndex));
        Apply(save);
    }

    /// <summary>Removes the selected part, and the parts that are mounted on it. Saves the vehicle if <c>save</c> is true.</summary>
    public void UninstallAttachment(bool save)
    {
        Wear(WornWithout(tempType, tempAttachmentIndex));
        Apply(save);
    }

    void Wear(bool[,] parts)
    {
        mockInstalled = parts;
        Build.Wear(parts);
    }

    void Apply(bool save)
    {
        RefreshDependencies();
        if (save)
            BuildStore.Current?.Save();
        StartRoutine(BringInLine(false));
    }

    /// <summary>Adds the selected part to the player's parts and fits it. The caller must have charged the price.</summary>
    public void PurchaseAndInstallAttachment(bool save)
    {
        Build.Own(tempType, tempAttachmentIndex);
        InstallAttachment(save);
    }
}
