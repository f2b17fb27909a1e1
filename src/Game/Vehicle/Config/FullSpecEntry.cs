namespace Vostrane.Game;

/// <summary>The parts of one category in a package.</summary>
[Serializable]
public class FullSpecEntry
{
    public DefaultAttachmentData.AttachmentCategories category;
    public int[] attachments = [];
}
