namespace Vostrane.Game;

/// <summary>Bolt-on part: its model, where it sits on the vehicle, and its catalogue entry.</summary>
[Serializable]
public class AttachmentDataContainerNonSo
{
    public string attachmentName = "";
    public string prefabPath = "";
    public DefaultAttachmentData.AttachmentCategories attachmentCategory;
    public int attachmentId;
    public AttachmentInfo attachmentInfo = new();
}
