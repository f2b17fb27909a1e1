namespace Vostrane.Game;

/// <summary>The bolt-on parts of a vehicle model, by <see cref="DefaultAttachmentData.AttachmentCategories"/>.</summary>
[Serializable]
public class AttachmentDataCollection
{
    public CategoryAttachmentData[] attachmentDatas =
    [
        .. Enum.GetValues<DefaultAttachmentData.AttachmentCategories>()
            .Select(id => new CategoryAttachmentData((int)id)),
    ];
}
