using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Rules for which parts can be fitted together.</summary>
public partial class AttachmentManager
{
    /// <summary>
    /// Parts that the vehicle should show now, by category and id: the fitted ones, changed by the part that is being
    /// previewed.
    /// </summary>
    bool[,] mockInstalled = new bool[Categories, 100];

    /// <summary>Parts that can't be fitted to the vehicle at the moment, by category and id.</summary>
    public bool[,] IncompatibleAttachmentsExtBools { get; private set; } =
        new bool[Categories, 100];

    static bool IsSet(bool[,] parts, AttachmentCategories category, int id) =>
        (uint)category < (uint)parts.GetLength(0)
        && (uint)id < (uint)parts.GetLength(1)
        && parts[(int)category, id];

    /// <summary>Works out again which parts can't be fitted together with the present ones.</summary>
    public void RefreshDependencies()
    {
        IncompatibleAttachmentsExtBools = new bool[Categories, 100];
        for (int c = 0; c < Categories; c++)
            foreach (AttachmentDataContainerNonSo part in PartsOf(c))
                IncompatibleAttachmentsExtBools[c, part.attachmentId] = !CanBeFitted(
                    c,
                    part.attachmentId
                );
    }

    /// <summary>Whether a part can be fitted: no remaining part excludes it, and the part that it is mounted on is there.</summary>
    public bool CanBeFitted(int category, int id) =>
        PartExists(category, id)
        && (Build.Wears(category, id) || !Misfits(InPlace(category, id))[category, id]);

    /// <summary>
    /// Finds the parts in a set of fitted ones that can't stay: another part excludes them, or the part that they are mounted
    /// on is missing.
    /// </summary>
    bool[,] Misfits(bool[,] worn)
    {
        bool[,] found = new bool[Categories, 100];
        for (int c = 0; c < Categories; c++)
            foreach (AttachmentDataContainerNonSo part in PartsOf(c))
            {
                if (worn[c, part.attachmentId])
                    foreach ((AttachmentCategories category, int id) in ExcludedBy(part))
                        found[(int)category, id] = true;
                if (LacksSupport(part.attachmentInfo, worn))
                    found[c, part.attachmentId] = true;
            }
        return found;
    }

    static IEnumerable<(AttachmentCategories Category, int Id)> ExcludedBy(
        AttachmentDataContainerNonSo part
    ) =>
        part.attachmentInfo.multiplePossibleIncompatibleAttachments
            ? Pairs(
                part.attachmentInfo.incompatibleAttachmentCategories,
                part.attachmentInfo.incompatibleAttachmentIds
            )
            : [];

    /// <summary>Names of the parts that would have to come off before a part can be fitted.</summary>
    public IEnumerable<string> InTheWayOf(int category, int id)
    {
        bool[,] worn = InPlace(category, id);
        return NamesWhere(part =>
            worn[(int)part.attachmentCategory, part.attachmentId]
            && ExcludedBy(part).Contains(((AttachmentCategories)category, id))
        );
    }

    /// <summary>Names of the parts that this one could be mounted on; empty if one of them is fitted.</summary>
    public IEnumerable<string> MissingUnder(int category, int id)
    {
        AttachmentInfo part = PartsOf(category)[id].attachmentInfo;
        if (!LacksSupport(part, InPlace(category, id)))
            return [];
        return NamesWhere(other =>
            part.requiresAnotherAttachment
                && (part.requiredAttachmentCategory, part.requiredAttachmentId)
                    == (other.attachmentCategory, other.attachmentId)
            || part.multiplePossibleRequiredAttachments
                && Pairs(part.requiredAttachmentCategories, part.requiredAttachmentIds)
                    .Contains((other.attachmentCategory, other.attachmentId))
        );
    }

    /// <summary>
    /// Names of the further parts that will be removed when the selected part is fitted, or removed if it is fitted already.
    /// The part that it directly replaces isn't listed, because players expect that.
    /// </summary>
    public IEnumerable<string> ComesOffToo()
    {
        if (Shown is not { } shown || tempInstalled && !tempUninstallable)
            return [];
        bool[,] after = tempInstalled ? WornWithout(tempType, tempAttachmentIndex) : mockInstalled;
        return NamesWhere(part =>
            part != shown
            && Build.Wears((int)part.attachmentCategory, part.attachmentId)
            && !after[(int)part.attachmentCategory, part.attachmentId]
            && (
                part.attachmentCategory != shown.attachmentCategory
                || !ClosesBody(shown.attachmentCategory)
                    && part.attachmentInfo.nonExclusiveID != shown.attachmentInfo.nonExclusiveID
            )
        );
    }

    IEnumerable<string> NamesWhere(Func<AttachmentDataContainerNonSo, bool> isMeant) =>
        Enumerable
            .Range(0, Categories)
            .SelectMany(PartsOf)
            .Where(part => part.prefabPath != "" && isMeant(part))
            .Select(static part => part.attachmentName)
            .Distinct();

    /// <summary>
    /// Whether the vehicle lacks the other part on which this one must be mounted. If the part names several of which one is
    /// enough, but none of them exists for this body, nothing is lacking.
    /// </summary>
    bool LacksSupport(AttachmentInfo part, bool[,] worn)
    {
        bool lacksOne =
            part.requiresAnotherAttachment
            && !IsSet(worn, part.requiredAttachmentCategory, part.requiredAttachmentId)
            && !(
                part.canSubstituteRequiredAttachment
                && IsSet(worn, part.substituteAttachmentCategory, part.substituteAttachmentId)
            );
        if (lacksOne || !part.multiplePossibleRequiredAttachments)
            return lacksOne;
        (AttachmentCategories Category, int Id)[] supports =
        [
            .. Pairs(part.requiredAttachmentCategories, part.requiredAttachmentIds)
                .Where(needed => PartExists((int)needed.Category, needed.Id)),
        ];
        return supports.Length > 0
            && !Array.Exists(supports, needed => IsSet(worn, needed.Category, needed.Id));
    }

    /// <summary>
    /// Combines a list of categories and a list of ids to pairs, each of which names a part. Pairs outside the valid range
    /// are left out.
    /// </summary>
    static IEnumerable<(AttachmentCategories Category, int Id)> Pairs(
        AttachmentCategories[] categories,
        int[] ids
    ) =>
        categories
            .Zip(ids)
            .Where(static p => (int)p.First is >= 0 and < Categories && p.Second is >= 0 and < 100);

    /// <summary>Whether a new part replaces an old one of the same category.</summary>
    static bool Replaces(AttachmentInfo part, AttachmentInfo old) =>
        part.nonExclusiveID == WholeCategory
        || old.nonExclusiveID == WholeCategory
        || part.nonExclusiveID == old.nonExclusiveID;

    /// <summary>Whether an old part comes off when a new one is fitted.</summary>
    static bool TakesOff(AttachmentDataContainerNonSo part, AttachmentDataContainerNonSo old) =>
        part.attachmentCategory == old.attachmentCategory
            && Replaces(part.attachmentInfo, old.attachmentInfo)
        || ExcludedBy(part).Contains((old.attachmentCategory, old.attachmentId));

    /// <summary>
    /// Fits parts such as "Beds2" to a build and removes those that they replace; "-Top0" only removes a part. Returns an
    /// error message, or null.
    /// </summary>
    public static string? FitTo(VehiclePreset build, IEnumerable<string> names)
    {
        build.HandleNewParts();
        AttachmentDataContainerNonSo[] known =
        [
            .. VehicleDataContainer
                .For(VehicleFactory.BodyOf(build.modelId))
                .attachmentDataCollection.attachmentDatas.SelectMany(static set => set.attachments)
                .Where(part => part.prefabPath != "" && VehicleFactory.HasPart(build, part)),
        ];
        foreach (string name in names)
        {
            bool isOn = !name.StartsWith('-');
            if (Array.Find(known, part => NameOf(part) == name.TrimStart('-')) is not { } wanted)
                return $"The vehicle has no part {name}, but {string.Join(", ", known.Select(NameOf))}";
            foreach (AttachmentDataContainerNonSo part in known)
                if (isOn && TakesOff(wanted, part))
                    build.Remove(part.attachmentCategory, part.attachmentId);
            // A removed part is still owned.
            build.SetPart((int)wanted.attachmentCategory, wanted.attachmentId, true, isOn);
        }
        return null;

        static string NameOf(AttachmentDataContainerNonSo part) =>
            $"{part.attachmentCategory}{part.attachmentId}";
    }

    /// <summary>
    /// Removes parts that another part excludes, or that lack the part on which they are mounted. The part with the given
    /// category and id always stays; -1 stands for none.
    /// </summary>
    bool[,] WithoutMisfits(bool[,] worn, int keptCategory, int keptId)
    {
        bool changed = true;
        while (changed)
        {
            changed = false;
            bool[,] misfits = Misfits(worn);
            for (int c = 0; c < Categories; c++)
            for (int id = 0; id < 100; id++)
                if (
                    worn[c, id]
                    && PartExists(c, id)
                    && misfits[c, id]
                    && (c, id) != (keptCategory, keptId)
                )
                {
                    worn[c, id] = false;
                    changed = true;
                }
        }
        return worn;
    }

    /// <summary>Returns the parts that would be fitted after adding another one.</summary>
    bool[,] WornWith(int category, int id) => WithoutMisfits(InPlace(category, id), category, id);

    /// <summary>Returns the parts that would be fitted after removing one, without those that are mounted on it.</summary>
    bool[,] WornWithout(int category, int id)
    {
        bool[,] worn = Build.CopyOfWorn();
        worn[category, id] = false;
        return WithoutMisfits(worn, -1, -1);
    }

    /// <summary>Returns the fitted parts plus a new one, without those that it replaces or excludes.</summary>
    bool[,] InPlace(int category, int id)
    {
        bool[,] worn = Build.CopyOfWorn();
        AttachmentDataContainerNonSo[] parts = PartsOf(category);
        foreach (AttachmentDataContainerNonSo old in parts)
            if (Replaces(parts[id].attachmentInfo, old.attachmentInfo))
                worn[category, old.attachmentId] = false;
        worn[category, id] = true;
        foreach ((AttachmentCategories excluded, int other) in ExcludedBy(parts[id]))
            worn[(int)excluded, other] = false;
        return worn;
    }
}
