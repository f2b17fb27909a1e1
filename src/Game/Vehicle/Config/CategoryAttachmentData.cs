namespace Vostrane.Game;

/// <summary>
/// All bolt-on parts of one category, such as front parts. <c>id</c> is the number of the category; a part's own id is its
/// index in the list.
/// </summary>
[Serializable]
public class CategoryAttachmentData(int id)
{
    public string myName = ((DefaultAttachmentData.AttachmentCategories)id).ToString();
    public AttachmentDataContainerNonSo[] attachments = [];
}
