using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Before a model had a body of its own it wore another's, and builds that were saved then name parts of that one.
/// </summary>
static class LentParts
{
    /// <summary>
    /// Leaves a build only what its own body has. What came with the lent one was free; for what was bought and has no
    /// counterpart the price is given back.
    /// </summary>
    /// <returns>Points to give back.</returns>
    public static int Return(VehiclePreset build)
    {
        if (
            !build.IsKnownModel
            || !VehicleFactory.HasBody(build.modelId)
            || VehicleFactory.LenderOf(build.modelId) is not { } lender
        )
            return 0;
        bool[,] free = new VehiclePreset(lender).installedAttachmentsExtensible;
        bool[,] stock = new VehiclePreset(
            build.modelId,
            true,
            build.auxValues[AuxIndex.Variant]
        ).installedAttachmentsExtensible;
        AttachmentDataContainerNonSo[] lent =
        [
            .. VehicleDataContainer
                .For(lender)
                .attachmentDataCollection.attachmentDatas.SelectMany(static c => c.attachments)
                .Where(part =>
                    part.prefabPath.Length > 0
                    && build.ownedAttachmentsExtensible[
                        (int)part.attachmentCategory,
                        part.attachmentId
                    ]
                ),
        ];
        // Only a build from that time has free parts that its own body doesn't know.
        if (!lent.Any(part => IsFree(part) && !VehicleFactory.HasPart(build, part)))
            return 0;
        int price = 0;
        foreach (AttachmentDataContainerNonSo part in lent)
        {
            (AttachmentCategories category, int id) = (part.attachmentCategory, part.attachmentId);
            if (stock[(int)category, id] || !IsFree(part) && VehicleFactory.HasPart(build, part))
                continue;
            build.Remove(category, id);
            if (!IsFree(part))
                price += part.attachmentInfo.attachmentPrice;
        }
        return price;

        bool IsFree(AttachmentDataContainerNonSo part) =>
            free[(int)part.attachmentCategory, part.attachmentId];
    }
}
