namespace Vostrane.Game;

/// <summary>Works on whole wraps: copies them to other vehicles, counts what is new in them, keeps or drops them.</summary>
public sealed partial class WrapManager
{
    bool hasCopiedWraps;
    Button copyButton = null!;
    Button pasteButton = null!;
    List<WrapLayerInfo> copiedWraps = [];

    /// <summary>Paid layers among the copied ones; on another vehicle they are free.</summary>
    List<WrapLayerInfo> copiedPaid = [];

    /// <summary>The wrap that was loaded whole last.</summary>
    List<WrapLayerInfo> presetwraps = [];

    /// <summary>The vehicle's own wrap was loaded, and nothing was added since.</summary>
    bool isAtDefaultWraps;

    /// <summary>Layers that are paid for already.</summary>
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

    /// <summary>Goes on with a copy of these layers instead of the present ones.</summary>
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

    /// <summary>How many layers have to be paid for: those that are new, or show another picture or text than before. Where they lie and their colours are free.</summary>
    public int GetDifferentWrapLayers()
    {
        int count = Layers.Count(layer => !IsPaid(layer));
        isAtDefaultWraps &= count == 0;
        return count;
    }

    /// <summary>Outside the wrap editor all are: nothing can have changed.</summary>
    bool IsPaid(WrapLayerInfo layer) =>
        defaultLayers is null
        || defaultLayers.Exists(paid =>
            paid.layerGuid == layer.layerGuid
            && paid.spritePath == layer.spritePath
            && paid.wrapCategory == layer.wrapCategory
            && paid.wrapId == layer.wrapId
            && paid.text == layer.text
        );

    /// <summary>The layers as they are now, for a build.</summary>
    internal List<WrapLayerInfo> LayersForBuild() => DeepCopyLayers(Layers);

    /// <summary>Drops the edited layers; the vehicle shows those of its build when it is painted next.</summary>
    public void DiscardLayers()
    {
        SetWrapMode(false);
        SetPreview(false);
        (defaultLayers, currentLayer) = (null, null);
    }
}
