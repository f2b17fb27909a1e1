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

    /// <summary>
    /// Group number: a newly fitted part replaces those of its category with the same number. Parts with different numbers
    /// can be combined, except 99, which replaces all.
    /// </summary>
    [LevelValue]
    public int nonExclusiveID;

    /// <summary>Weight in kilograms that the part adds to the stock vehicle.</summary>
    [LevelValue]
    public float weight;

    [LevelValue]
    public float affectHealth;

    [LevelValue]
    public bool requiresAnotherAttachment;

    [LevelValue]
    public DefaultAttachmentData.AttachmentCategories requiredAttachmentCategory;

    [LevelValue]
    public int requiredAttachmentId;

    /// <summary>
    /// Whether the part can also be mounted on a substitute for the part that it requires. <see
    /// cref="substituteAttachmentCategory"/> and <see cref="substituteAttachmentId"/> name the substitute.
    /// </summary>
    [LevelValue]
    public bool canSubstituteRequiredAttachment;

    [LevelValue]
    public DefaultAttachmentData.AttachmentCategories substituteAttachmentCategory;

    [LevelValue]
    public int substituteAttachmentId;

    // Whether the part needs only one of the parts in requiredAttachmentCategories and requiredAttachmentIds, instead of all
    // of them.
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

    /// <summary>
    /// True if the part can be uninstalled. False for parts that the vehicle can't do without: they can only be replaced.
    /// </summary>
    [LevelValue]
    public bool uninstallable = true;

    /// <summary>
    /// Whether every vehicle of the model has the part until it is removed, even if its build doesn't list it. Older builds
    /// lack the bonnet, for example, because that was once part of the body.
    /// </summary>
    [LevelValue]
    public bool comesWithBody;

    /// <summary>Body variants that the part is made for; empty means all.</summary>
    [LevelValue]
    public int[] bodies = [];

    /// <summary>Further body variants that the part can be reshaped to fit.</summary>
    [LevelValue]
    public int[] bentTo = [];

    /// <summary>
    /// Whether the part moves the rear axle back, to the position of the <see cref="StretchMarker"/> in the part's model.
    /// </summary>
    public bool forceAdditionalRearStretch;
}
