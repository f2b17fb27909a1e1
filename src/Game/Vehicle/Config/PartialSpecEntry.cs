namespace Vostrane.Game;

/// <summary>The parts of one category that occur in any of a vehicle model's ready-made packages.</summary>
[Serializable]
public class PartialSpecEntry
{
    public DefaultAttachmentData.AttachmentCategories category;
    public int[] firstOptions = [];
}
