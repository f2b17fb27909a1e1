namespace Vostrane.Game;

/// <summary>The parts of one category; a part's index is its id.</summary>
[Serializable]
public class CategoryAttachmentData(int id)
{
    public string myName = ((DefaultAttachmentData.AttachmentCategories)id).ToString();
    public AttachmentDataContainerNonSo[] attachments = [];
}
