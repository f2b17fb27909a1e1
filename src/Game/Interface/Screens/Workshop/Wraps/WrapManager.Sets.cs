namespace Vostrane.Game;

/// <summary>Works on whole wraps: copies them to other vehicles, counts what is new in them, keeps or drops them.</summary>
public sealed partial class WrapManager
{
    bool hasCopiedWraps;
    Button copyButton = null!;
    Button pasteButton = null!;
    List<WrapLayerInfo> copiedWraps = [];

    /// <summary>The wrap that was loaded whole last.</summary>
    List<WrapLayerInfo> presetwraps = [];

    /// <summary>The vehicle's own wrap was loaded, and nothing was added since.</summary>
    bool isAtDefaultWraps;

    /// <summary>What is paid for already.</summary>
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
            hasCopiedWraps = pasteButton.Object.Active = true;
        }
    }

    public void PasteLayers()
    {
        if (hasCopiedWraps && copiedWraps.Count > 0)
            UIManager.ShowSmallYesNoModalWithGetTextS("PasteLayers", Paste, null);

        void Paste()
        {
            // Whoever has made a wrap once has paid for it.
            defaultLayers = null;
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

    /// <summary>How many layers are new or show something else than what was paid for. Where they lie and their colours are free.</summary>
    public int GetDifferentWrapLayers()
    {
        if (Layers.Count == 0 || defaultLayers is null)
            return 0;
        int count = Math.Max(0, Layers.Count - defaultLayers.Count);
        for (int k = 0; k < Math.Min(defaultLayers.Count, Layers.Count); k++)
        {
            WrapLayerInfo paid = defaultLayers[k];
            if (
                Layers.FindLast(layer => layer.layerGuid == paid.layerGuid) is { } now
                && (
                    now.spritePath != paid.spritePath
                    || now.wrapCategory != paid.wrapCategory
                    || now.wrapId != paid.wrapId
                    || now.text != paid.text
                )
            )
                count++;
        }
        isAtDefaultWraps &= count == 0;
        return count;
    }

    /// <summary>The layers as they are now, for a build.</summary>
    internal List<WrapLayerInfo> LayersForBuild() => DeepCopyLayers(Layers);

    /// <summary>Ends the work on them; the vehicle goes back to those of its build when it is painted next.</summary>
    public void DiscardLayers()
    {
        SetWrapMode(false);
        SetPreview(false);
        (defaultLayers, currentLayer) = (null, null);
    }
}
