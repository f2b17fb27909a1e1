namespace Vostrane.Game;

/// <summary>Wrap layer: an image or a line of text laid over a vehicle's paint.</summary>
[Serializable]
public partial class WrapLayerInfo
{
    /// <summary>Category number of texts; <see cref="wrapId"/> is then the font.</summary>
    public const int TextCategory = 99;

    public int wrapCategory;
    public int wrapId;
    public string? spritePath;

    // Position, scale and rotation relative to the object that holds the vehicle's wraps, at the vehicle's centre of mass.
    // The z value of the scale is saved but not used.
    public SerializableVector3 localPosition;
    public SerializableVector3 localScale;
    public SerializableQuaternion localRotation;

    /// <summary>Whether the layer also appears on the other side of the vehicle.</summary>
    public bool mirror;
    public bool flip;

    /// <summary>Whether the layer also covers parts of the body that face away from it.</summary>
    public bool backface;

    /// <summary>Whether the image of the copy on the other side is flipped back, so that text can be read on both sides.</summary>
    public bool mirrorFlip;

    /// <summary>Colour that tints the layer; its alpha is the layer's opacity.</summary>
    public SerializableColor color = new(1, 1, 1, 1);

    // How the player looked at the layer when he last edited it: position of the editor camera's pivot, the camera's angles
    // and its mode.
    public SerializableVector3 pivotPosition;
    public float camXRot;
    public float camYRot;
    public MainMenuCameraController.CameraOrthoMode OrthoMode;

    public bool textLayer;
    public string? text;

    /// <summary>
    /// Id by which the workshop recognises the layer, for instance as one that is already paid for. <see cref="Clone"/> keeps
    /// it.
    /// </summary>
    public string? layerGuid;

    /// <summary>The layer's earlier state, with which the editor detects changes; always null in a saved build.</summary>
    WrapLayerInfo? lastValues;

    public float penetrationDepth = 1;
    public float normalFrontMult = 1;

    /// <summary>
    /// Whether <see cref="penetrationDepth"/> and <see cref="normalFrontMult"/> were saved. Layers from older versions lack
    /// them and get default values.
    /// </summary>
    public bool hasPenetrationAndNormalFront;

    public WrapLayerInfo() { }

    /// <summary>Creates a layer with an image from the catalogue of wraps.</summary>
    public WrapLayerInfo(int wrapCategory, int wrapId)
    {
        ShowPicture(wrapCategory, wrapId);
        localScale = new(1, 1, 1);
        localRotation = new(0, 0, 0, 1);
        text = "";
        layerGuid = Guid.NewGuid().ToString();
        hasPenetrationAndNormalFront = true;
    }

    /// <summary>Creates a layer with a line of text.</summary>
    public WrapLayerInfo(int fontId, string text)
        : this(TextCategory, fontId) => this.text = text;

    /// <summary>Copies the layer without its earlier state.</summary>
    public WrapLayerInfo Clone()
    {
        var copy = (WrapLayerInfo)MemberwiseClone();
        copy.lastValues = null;
        copy.textLayer = false;
        return copy;
    }

    /// <summary>Copies the layer as a new one with an id of its own, so that the player has to pay for it.</summary>
    public WrapLayerInfo CopyAsNew()
    {
        WrapLayerInfo copy = Clone();
        copy.layerGuid = Guid.NewGuid().ToString();
        return copy;
    }

    /// <summary>
    /// Gives a layer from an older build the values that weren't saved at that time: its id, how deep it reaches into the
    /// body, and how it covers slanted surfaces.
    /// </summary>
    internal void FillMissing()
    {
        if (string.IsNullOrEmpty(layerGuid))
            layerGuid = Guid.NewGuid().ToString();
        if (hasPenetrationAndNormalFront)
            return;
        penetrationDepth = normalFrontMult = 1;
        hasPenetrationAndNormalFront = true;
    }

    /// <summary>Chooses the layer's picture, or the font of its text, from the catalogue of wraps.</summary>
    public void ShowPicture(int category, int id)
    {
        (wrapCategory, wrapId) = (category, id);
        spritePath = WrapResourcePathContainer.All.GetPath(category, id);
    }

    public void Write(string line) => text = line;

    public void Tint(Color colour) => color = new(colour);

    /// <summary>Sets the layer's position, rotation and scale, relative to the object that holds the vehicle's wraps.</summary>
    public void Place(Vector3 position, Quaternion turn, Vector3 scale) =>
        (localPosition, localRotation, localScale) = (position, turn, scale);

    public void Resize(Vector3 scale) => localScale = scale;

    /// <summary>Sets how deep the layer reaches into the body, in metres.</summary>
    public void ReachIn(float depth) => penetrationDepth = depth;

    /// <summary>
    /// Sets how far a surface may be turned away from the layer and still show it. From 0 to 1; the higher the value, the
    /// farther.
    /// </summary>
    public void Cover(float strength) => normalFrontMult = strength;

    /// <summary>Remembers from where the player looked at the layer, to show it to him in the same way later.</summary>
    public void RememberView(
        Vector3 pivot,
        float xRot,
        float yRot,
        MainMenuCameraController.CameraOrthoMode mode
    )
    {
        pivotPosition = pivot;
        (camXRot, camYRot, OrthoMode) = (xRot, yRot, mode);
    }

    public void RecordLastValues() => lastValues = Clone();

    /// <summary>Whether the layer looks different from its earlier state; false if there is none.</summary>
    public bool HasChanged() =>
        lastValues != null
        && (
            wrapCategory != lastValues.wrapCategory
            || wrapId != lastValues.wrapId
            || spritePath != lastValues.spritePath
            || localPosition != lastValues.localPosition
            || localScale != lastValues.localScale
            || localRotation != lastValues.localRotation
            || mirror != lastValues.mirror
            || flip != lastValues.flip
            || backface != lastValues.backface
            || mirrorFlip != lastValues.mirrorFlip
            || color != lastValues.color
            || pivotPosition != lastValues.pivotPosition
            || camXRot != lastValues.camXRot
            || camYRot != lastValues.camYRot
            || OrthoMode != lastValues.OrthoMode
            || penetrationDepth != lastValues.penetrationDepth
            || normalFrontMult != lastValues.normalFrontMult
            || text != lastValues.text
        );

    /// <summary>
    /// Limits for a layer on another player's vehicle: length of its text, and its size and distance from the vehicle's
    /// middle in metres.
    /// </summary>
    const int LongestText = 200;
    const float Largest = 50;

    /// <summary>Shortens a text that is too long, and limits colour, size and position.</summary>
    internal void Tame()
    {
        if (text?.Length > LongestText)
            text = text[..LongestText];
        color = color.Tamed;
        Vector3 most = new(Largest);
        localPosition = Vector3.Clamp(localPosition.ToVector3(), -most, most);
        localScale = Vector3.Clamp(localScale, -most, most);
        penetrationDepth = Math.Clamp(penetrationDepth, 0, Largest);
        normalFrontMult = Math.Clamp(normalFrontMult, 0, Largest);
    }

    /// <summary>Resets invalid numbers; true if there were any.</summary>
    internal bool MendNumbers()
    {
        float sum = localRotation.x + localRotation.y + localRotation.z + localRotation.w;
        sum += camXRot + camYRot + penetrationDepth + normalFrontMult;
        bool sound =
            localPosition.IsFinite
            && localScale.IsFinite
            && pivotPosition.IsFinite
            && color.IsFinite;
        if (sound && float.IsFinite(sum))
            return false;
        localPosition = pivotPosition = default;
        localScale = new(1, 1, 1);
        localRotation = new(0, 0, 0, 1);
        color = new(1, 1, 1, 1);
        camXRot = camYRot = 0;
        penetrationDepth = normalFrontMult = 1;
        return true;
    }
}
