using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Parts are tried on, bought, fitted and taken off in the workshop. What is only tried on never gets into the build.</summary>
public partial class AttachmentManager
{
    // State of the part that the workshop shows.
    public bool tempOwned => Shown != null && Build.Owns(tempType, tempAttachmentIndex);
    public bool tempInstalled => Shown != null && Build.Wears(tempType, tempAttachmentIndex);
    public bool tempUninstallable => Shown is { attachmentInfo.uninstallable: true };

    /// <summary>Previewed part, which was put on to be looked at.</summary>
    public GameObject? previewedAttachment { get; private set; }

    public string tempName => tempType < 0 ? "" : NameOf(tempType, tempAttachmentIndex);

    public string NameOf(int category, int id) =>
        PartsOf(category).ElementAtOrDefault(id)?.attachmentName ?? "";

    AttachmentDataContainerNonSo? Shown =>
        tempType < 0 ? null : PartsOf(tempType).ElementAtOrDefault(tempAttachmentIndex);

    /// <summary>Whether there is a part of that number for this body; some numbers are free.</summary>
    public bool PartExists(int category, int id) =>
        PartsOf(category).ElementAtOrDefault(id) is { prefabPath: not "" } part
        && (vehicleInfo!.vehiclePreset is not { } build || VehicleFactory.HasPart(build, part));

    public bool HasPartsIn(int category) =>
        Enumerable.Range(0, amountsOfAttachments[category]).Any(id => PartExists(category, id));

    /// <summary>
    /// Puts a part on the vehicle to be looked at, in place of those that it would replace. One that can't be fitted isn't
    /// shown either.
    /// </summary>
    public void PreviewAttachment(int category, int id, bool blink)
    {
        StopAllFlashing();
        (tempType, tempAttachmentIndex) = (category, id);
        if (!PartExists(category, id))
            return;
        mockInstalled = CanBeFitted(category, id) ? WornWith(category, id) : Build.CopyOfWorn();
        StartRoutine(BringInLine(blink));
    }

    /// <summary>Brings the fitted parts in line with what shall be seen: only what differs comes off or on.</summary>
    IEnumerator BringInLine(bool blink)
    {
        // Waits until other parts are fitted, and stops if something else is wanted by then.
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

    /// <summary>Goes to the next or previous part that can be fitted; the answer is whether one that can't was passed over.</summary>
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

    /// <summary>The first part of a category that is fitted, or else that can be.</summary>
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

    /// <summary>Fits the part that is shown, if that can be; what it replaces or excludes comes off.</summary>
    public void InstallAttachment(bool save)
    {
        if (CanBeFitted(tempType, tempAttachmentIndex))
            Wear(WornWith(tempType, tempAttachmentIndex));
        Apply(save);
    }

    /// <summary>Takes the part that is shown off, and what sat on it.</summary>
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

    /// <summary>Makes the shown part the player's own, and fits it. The caller has charged for it.</summary>
    public void PurchaseAndInstallAttachment(bool save)
    {
        Build.Own(tempType, tempAttachmentIndex);
        InstallAttachment(save);
    }
}
