namespace Vostrane.Game;

/// <summary>The parts that a ready-made package for a vehicle contains in one category.</summary>
[Serializable]
public class FullSpecEntry
{
    public DefaultAttachmentData.AttachmentCategories category;
    public int[] attachments = [];
}
