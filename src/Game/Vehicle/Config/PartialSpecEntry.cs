namespace Vostrane.Game;

/// <summary>The marked parts of one category.</summary>
[Serializable]
public class PartialSpecEntry
{
    public DefaultAttachmentData.AttachmentCategories category;
    public int[] firstOptions = [];
}
