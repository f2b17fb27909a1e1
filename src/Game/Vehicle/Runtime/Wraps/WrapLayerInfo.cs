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

    // Place in the space of the vehicle's wrap renderer; scale z is stored only.
    public SerializableVector3 localPosition;
    public SerializableVector3 localScale;
    public SerializableQuaternion localRotation;

    /// <summary>Mirrored copy: the layer is also drawn on the other side of the vehicle.</summary>
    public bool mirror;
    public bool flip;

    /// <summary>Surfaces that face away are painted too.</summary>
    public bool backface;

    /// <summary>Unmirrored copy: its image stays as it is, so that a text reads the same on both sides.</summary>
    public bool mirrorFlip;

    /// <summary>Tint; alpha is opacity.</summary>
    public SerializableColor color = new(1, 1, 1, 1);

    // Editor camera's position when the layer was last edited.
    public SerializableVector3 pivotPosition;
    public float camXRot;
    public float camYRot;
    public MainMenuCameraController.CameraOrthoMode OrthoMode;

    public bool textLayer;
    public string? text;

    /// <summary>The layer's identity; copies keep it.</summary>
    public string? layerGuid;

    /// <summary>The editor's snapshot to find changes with; null in every stored build.</summary>
    WrapLayerInfo? lastValues;

    public float penetrationDepth = 1;
    public float normalFrontMult = 1;

    /// <summary>Whether the two factors above hold values; older layers lack them.</summary>
    public bool hasPenetrationAndNormalFront;

    public WrapLayerInfo() { }

    /// <summary>Creates a layer with an item of the catalogue.</summary>
    public WrapLayerInfo(int wrapCategory, int wrapId)
    {
        (this.wrapCategory, this.wrapId) = (wrapCategory, wrapId);
        spritePath = WrapResourcePathContainer.All.GetPath(wrapCategory, wrapId);
        localScale = new(1, 1, 1);
        localRotation = new(0, 0, 0, 1);
        text = "";
        layerGuid = Guid.NewGuid().ToString();
        hasPenetrationAndNormalFront = true;
    }

    /// <summary>Creates a layer with a line of text.</summary>
    public WrapLayerInfo(int fontId, string text)
        : this(TextCategory, fontId) => this.text = text;

    /// <summary>Copies the layer as it is now, without its snapshot.</summary>
    public WrapLayerInfo Clone()
    {
        var copy = (WrapLayerInfo)MemberwiseClone();
        copy.lastValues = null;
        copy.textLayer = false;
        return copy;
    }

    public void RecordLastValues() => lastValues = Clone();

    /// <summary>Whether the layer looks different from its snapshot; false without one.</summary>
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

    /// <summary>Resets numbers that are not finite; tells whether there were any.</summary>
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
