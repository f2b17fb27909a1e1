namespace Vostrane.Game;

/// <summary>Which parts can be worn together.</summary>
public partial class AttachmentManager
{
    /// <summary>What is fitted while a part is only shown, by category and number.</summary>
    bool[,] mockInstalled = new bool[Categories, 100];

    /// <summary>Parts that can't be fitted beside what is, by category and number.</summary>
    public bool[,] IncompatibleAttachmentsExtBools { get; private set; } =
        new bool[Categories, 100];

    static bool IsSet(bool[,] parts, DefaultAttachmentData.AttachmentCategories category, int id) =>
        (uint)category < (uint)parts.GetLength(0)
        && (uint)id < (uint)parts.GetLength(1)
        && parts[(int)category, id];

    bool[,] InstalledGrid()
    {
        bool[,] grid = new bool[Categories, 100];
        for (int c = 0; c < Categories; c++)
            foreach (int id in installedAttList[c])
                grid[c, id] = true;
        return grid;
    }

    /// <summary>Finds out anew what can't be fitted beside what is fitted, or beside what is shown for now.</summary>
    public void RefreshDependencies(bool mock)
    {
        bool[,] worn = mock ? mockInstalled : InstalledGrid();
        IncompatibleAttachmentsExtBools = new bool[Categories, 100];
        for (int c = 0; c < Categories; c++)
            foreach (AttachmentDataContainerNonSo part in PartsOf(c))
            {
                AttachmentInfo info = part.attachmentInfo;
                if (worn[c, part.attachmentId])
                    MarkExcluded(info);
                if (part.prefabPath == "" || LacksSupport(info, worn))
                    IncompatibleAttachmentsExtBools[c, part.attachmentId] = true;
            }
    }

    void MarkExcluded(AttachmentInfo by)
    {
        if (!by.multiplePossibleIncompatibleAttachments)
            return;
        foreach (
            (var category, int id) in Pairs(
                by.incompatibleAttachmentCategories,
                by.incompatibleAttachmentIds
            )
        )
            IncompatibleAttachmentsExtBools[(int)category, id] = true;
    }

    /// <summary>The part sits on another one that isn't there.</summary>
    static bool LacksSupport(AttachmentInfo part, bool[,] worn)
    {
        bool lacksOne =
            part.requiresAnotherAttachment
            && !IsSet(worn, part.requiredAttachmentCategory, part.requiredAttachmentId)
            && !(
                part.canSubstituteRequiredAttachment
                && IsSet(worn, part.substituteAttachmentCategory, part.substituteAttachmentId)
            );
        return lacksOne
            || part.multiplePossibleRequiredAttachments
                && !Pairs(part.requiredAttachmentCategories, part.requiredAttachmentIds)
                    .Any(needed => IsSet(worn, needed.Category, needed.Id));
    }

    /// <summary>Two lists side by side; what only one of them has, or no part can be, is left out.</summary>
    static IEnumerable<(DefaultAttachmentData.AttachmentCategories Category, int Id)> Pairs(
        DefaultAttachmentData.AttachmentCategories[] categories,
        int[] ids
    ) =>
        categories
            .Zip(ids)
            .Where(static p => (int)p.First is >= 0 and < Categories && p.Second is >= 0 and < 100);

    /// <summary>Whether a new part takes an old one of its category away.</summary>
    static bool Replaces(AttachmentInfo part, AttachmentInfo old) =>
        part.isExclusiveAttachment
        || old.isExclusiveAttachment
        || part.nonExclusiveID == WholeCategory
        || old.nonExclusiveID == WholeCategory
        || part.nonExclusiveID == old.nonExclusiveID;

    /// <summary>Whether an old part comes off when a new one is fitted.</summary>
    static bool TakesOff(AttachmentDataContainerNonSo part, AttachmentDataContainerNonSo old) =>
        part.attachmentCategory == old.attachmentCategory
            && Replaces(part.attachmentInfo, old.attachmentInfo)
        || part.attachmentInfo.multiplePossibleIncompatibleAttachments
            && Pairs(
                    part.attachmentInfo.incompatibleAttachmentCategories,
                    part.attachmentInfo.incompatibleAttachmentIds
                )
                .Contains((old.attachmentCategory, old.attachmentId));

    /// <summary>Fits parts such as "Beds2" to a build, in place of those that they take off; "-Top0" only takes one off. Answers what is wrong, or null.</summary>
    public static string? FitTo(VehiclePreset build, IEnumerable<string> names)
    {
        BuildMigration.HandleNewParts(build);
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
                if (part == wanted || isOn && TakesOff(wanted, part))
                    build.SetOwnedAndInstalled(
                        (int)part.attachmentCategory,
                        part.attachmentId,
                        isOn && part == wanted
                    );
            // It lies in the garage.
            build.ownedAttachmentsExtensible[(int)wanted.attachmentCategory, wanted.attachmentId] =
                true;
        }
        return null;

        static string NameOf(AttachmentDataContainerNonSo part) =>
            $"{part.attachmentCategory}{part.attachmentId}";
    }

    /// <summary>Takes out of a set of parts what can't stay beside one of them, and what sat on that.</summary>
    void TakeOffConflicts(bool[,] worn, int keptCategory, int keptId)
    {
        bool changed = true;
        while (changed)
        {
            changed = false;
            mockInstalled = worn;
            RefreshDependencies(true);
            for (int c = 0; c < Categories; c++)
            for (int id = 0; id < 100; id++)
                if (
                    worn[c, id]
                    && PartExists(c, id)
                    && IncompatibleAttachmentsExtBools[c, id]
                    && (c, id) != (keptCategory, keptId)
                )
                {
                    Log.Detail($"Removing {c} {id}");
                    worn[c, id] = false;
                    changed = true;
                }
        }
    }

    /// <summary>What is fitted once a part is: without those that it replaces or that can't stay beside it.</summary>
    bool[,] WornWith(int category, int id)
    {
        bool[,] worn = InstalledGrid();
        AttachmentDataContainerNonSo[] parts = PartsOf(category);
        foreach (AttachmentDataContainerNonSo old in parts)
            if (Replaces(parts[id].attachmentInfo, old.attachmentInfo))
                worn[category, old.attachmentId] = false;
        worn[category, id] = true;
        TakeOffConflicts(worn, category, id);
        return worn;
    }
}
