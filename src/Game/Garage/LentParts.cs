using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Corrects saved vehicles of models that once used the body of another model. Such vehicles still have parts of that other
/// body, which don't fit the model's present one.
/// </summary>
static class LentParts
{
    /// <summary>For each model that once used the body of another model: its number, and the number of that other model.</summary>
    static readonly Dictionary<int, int> lenders = new()
    {
        [2] = 1,
        [3] = 5,
        [4] = 30,
        [6] = 7,
        [8] = 11,
        [9] = 1,
        [10] = 30,
        [12] = 0,
        [13] = 11,
        [14] = 11,
        [20] = 17,
        [21] = 7,
        [22] = 0,
        [23] = 17,
        [26] = 16,
        [27] = 7,
        [28] = 17,
        [29] = 15,
    };

    /// <summary>
    /// Removes parts from a saved vehicle that were made for another model's body, which this model once used. Parts that
    /// came free with that body are just removed. For bought parts without a counterpart for the present body, the price is
    /// refunded.
    /// </summary>
    /// <returns>The refund in points.</returns>
    public static int Return(VehiclePreset build)
    {
        if (
            !build.IsKnownModel
            || !VehicleFactory.HasBody(build.modelId)
            || !lenders.TryGetValue(build.modelId, out int lender)
        )
            return 0;
        VehiclePreset free = new(lender);
        VehiclePreset stock = new(build.modelId, true, build.auxValues[AuxIndex.Variant]);
        CategoryAttachmentData[] own = PartsOf(build.modelId);
        AttachmentDataContainerNonSo[] lent =
        [
            .. PartsOf(lender)
                .SelectMany(static category => category.attachments)
                .Where(part =>
                    part.prefabPath.Length > 0
                    && build.Owns((int)part.attachmentCategory, part.attachmentId)
                ),
        ];
        // A vehicle saved with the old, borrowed body has free parts that the present body lacks. If there are none, it was
        // saved with the present body, and nothing has to be removed.
        if (!lent.Any(part => IsFree(part) && !Keeps(part)))
            return 0;
        int price = 0;
        foreach (AttachmentDataContainerNonSo part in lent)
        {
            (AttachmentCategories category, int id) = (part.attachmentCategory, part.attachmentId);
            if (stock.Wears((int)category, id) || !IsFree(part) && Keeps(part))
                continue;
            build.Remove(category, id);
            if (!IsFree(part))
                price += part.attachmentInfo.attachmentPrice;
        }
        return price;

        bool Keeps(AttachmentDataContainerNonSo part) =>
            own[(int)part.attachmentCategory].attachments.ElementAtOrDefault(part.attachmentId)
                is { prefabPath: not "" } same
            && VehicleFactory.HasPart(build, same);

        bool IsFree(AttachmentDataContainerNonSo part) =>
            free.Wears((int)part.attachmentCategory, part.attachmentId);

        static CategoryAttachmentData[] PartsOf(int model) =>
            VehicleDataContainer.For(model).attachmentDataCollection.attachmentDatas;
    }
}
