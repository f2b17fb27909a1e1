namespace Vostrane.Game;

/// <summary>The catalogue entry of a bolt-on part: price, effects, and which parts it needs or excludes.</summary>
[Serializable]
public partial class AttachmentInfo
{
    public int vehicleID;
    public int attachmentID;

    [LevelValue]
    public int attachmentPrice;

    [LevelValue]
    public bool isDefaultAttachment;

    /// <summary>Exclusive part: replaces every other part of its category.</summary>
    public bool isExclusiveAttachment;

    /// <summary>Parts of a category with the same number replace each other.</summary>
    [LevelValue]
    public int nonExclusiveID;
    public bool owned;
    public bool installed;

    /// <summary>Kilograms that the stock vehicle doesn't have.</summary>
    [LevelValue]
    public float weight;

    [LevelValue]
    public float affectHealth;
    public float affectPower;
    public float affectHandling;
    public float affectOffroad;

    [LevelValue]
    public bool requiresAnotherAttachment;

    [LevelValue]
    public DefaultAttachmentData.AttachmentCategories requiredAttachmentCategory;

    [LevelValue]
    public int requiredAttachmentId;

    /// <summary>Another part serves in place of the required one.</summary>
    [LevelValue]
    public bool canSubstituteRequiredAttachment;

    [LevelValue]
    public DefaultAttachmentData.AttachmentCategories substituteAttachmentCategory;

    [LevelValue]
    public int substituteAttachmentId;

    // Whether any one of the listed parts is enough, instead of all.
    [LevelValue]
    public bool multiplePossibleRequiredAttachments;

    [LevelValue]
    public DefaultAttachmentData.AttachmentCategories[] requiredAttachmentCategories = [];

    [LevelValue]
    public int[] requiredAttachmentIds = [];

    [LevelValue]
    public bool multiplePossibleIncompatibleAttachments;

    [LevelValue]
    public DefaultAttachmentData.AttachmentCategories[] incompatibleAttachmentCategories = [];

    [LevelValue]
    public int[] incompatibleAttachmentIds = [];

    /// <summary>The part can be taken off; false for what holds the vehicle together, which can only be replaced.</summary>
    [LevelValue]
    public bool uninstallable = true;

    /// <summary>
    /// Body part that every vehicle of the model has, whatever its build says, until it is taken off: builds name no
    /// bonnet where this was once part of the body.
    /// </summary>
    [LevelValue]
    public bool comesWithBody;

    /// <summary>The model's bodies that the part is made for; empty is all.</summary>
    [LevelValue]
    public int[] bodies = [];

    /// <summary>Further bodies that wear the first one's part, bent to their measures.</summary>
    [LevelValue]
    public int[] bentTo = [];

    /// <summary>The part moves the rear axle back, by metres.</summary>
    public bool forceAdditionalRearStretch;
    public float additionalRearStretch;
    public float rearStretchToAddOverMarker;
}
