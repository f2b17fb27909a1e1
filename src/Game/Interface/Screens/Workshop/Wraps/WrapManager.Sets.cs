namespace Vostrane.Game;

/// <summary>
/// The part of the wrap editor that handles whole wraps: copying them between vehicles, counting the layers to pay for, and
/// saving or discarding them.
/// </summary>
public sealed partial class WrapManager
{
    bool hasCopiedWraps;
    Button copyButton = null!;
    Button pasteButton = null!;
    List<WrapLayerInfo> copiedWraps = [];

    /// <summary>Those copied layers that were already paid for; pasted on another vehicle, they are free.</summary>
    List<WrapLayerInfo> copiedPaid = [];

    /// <summary>
    /// The layers as they were when a whole wrap was last loaded or pasted. If that was the wrap with which the vehicle was
    /// sold, they count as paid for.
    /// </summary>
    List<WrapLayerInfo> presetwraps = [];

    /// <summary>True if the wrap that the vehicle was sold with has been restored and not changed since.</summary>
    bool isAtDefaultWraps;

    /// <summary>
    /// The layers that the player has already paid for, with which the edited ones are compared; null while the wrap editor
    /// is closed.
    /// </summary>
    List<WrapLayerInfo>? defaultLayers;

    public static List<WrapLayerInfo> DeepCopyLayers(List<WrapLayerInfo>? source) =>
        source?.ConvertAll(static layer => layer.Clone()) ?? [];

    public void CopyLayers()
    {
        if (Build.auxValues[AuxIndex.FromCarShow] != 0)
            UIManager.ShowSmallInfoModalWithGetTextS("CannotCopy", null);
        else
            UIManager.ShowSmallYesNoModalWithGetTextS("CopyLayers", Copy, null);

        void Copy()
        {
            copiedWraps = DeepCopyLayers(Layers);
            copiedPaid = [.. copiedWraps.Where(IsPaid)];
            hasCopiedWraps = pasteButton.Object.Active = true;
        }
    }

    public void PasteLayers()
    {
        if (hasCopiedWraps && copiedWraps.Count > 0)
            UIManager.ShowSmallYesNoModalWithGetTextS("PasteLayers", Paste, null);

        void Paste()
        {
            defaultLayers = copiedPaid;
            ApplyLayerSet([.. copiedWraps.Take(wrapLayerSelector.maxLayers)]);
        }
    }

    /// <summary>Replaces the edited layers with a copy of the given ones.</summary>
    void ApplyLayerSet(List<WrapLayerInfo> tempLayers)
    {
        presetwraps = DeepCopyLayers(tempLayers);
        wrapLayerSelector.currentLayerSet = DeepCopyLayers(tempLayers);
        wrapLayerSelector.ActivateLayer(0);
        wrapLayerSelector.PopulateLayers();
        ApplyLayer();
    }

    void GetDefaultLayers() =>
        defaultLayers = DeepCopyLayers(isAtDefaultWraps ? presetwraps : Build.wrapLayers);

    /// <summary>
    /// Number of layers that must be paid for: new ones, and those with another picture or text than before. Changes of
    /// position and colour are free.
    /// </summary>
    public int GetDifferentWrapLayers()
    {
        int count = Layers.Count(layer => !IsPaid(layer));
        isAtDefaultWraps &= count == 0;
        return count;
    }

    /// <summary>
    /// Whether a layer needs no payment. Always true while the wrap editor is closed, because nothing can have changed.
    /// </summary>
    bool IsPaid(WrapLayerInfo layer) =>
        defaultLayers is null
        || defaultLayers.Exists(paid =>
            paid.layerGuid == layer.layerGuid
            && paid.spritePath == layer.spritePath
            && paid.wrapCategory == layer.wrapCategory
            && paid.wrapId == layer.wrapId
            && paid.text == layer.text
        );

    /// <summary>A copy of the edited layers, to be saved with the vehicle.</summary>
    internal List<WrapLayerInfo> LayersForBuild() => DeepCopyLayers(Layers);

    /// <summary>Discards the edited layers. The vehicle shows its saved ones when it is next repainted.</summary>
    public void DiscardLayers()
    {
        SetWrapMode(false);
        SetPreview(false);
        (defaultLayers, currentLayer) = (null, null);
    }
}
