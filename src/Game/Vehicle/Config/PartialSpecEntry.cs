namespace Vostrane.Game;

/// <summary>The parts of one category that belong to a package of the vehicle model.</summary>
[Serializable]
public class PartialSpecEntry
{
    public DefaultAttachmentData.AttachmentCategories category;
    public int[] firstOptions = [];
}
