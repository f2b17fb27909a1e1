namespace Vostrane.Game;

/// <summary>
/// The list of layers in the wrap editor, in which the player chooses, orders, adds and removes them. The list's last layer
/// is drawn on top.
/// </summary>
public sealed class WrapLayerSelector : BaseComponent
{
    const int FewestLayers = 6;
    const int MoreLayers = 12;

    /// <summary>Number of layers that every vehicle can have without buying more.</summary>
    const int FreeLayers = 24;

    /// <summary>The greatest number of additional layers that can be bought.</summary>
    const int maxAllowedLayers = 30;

    public WrapManager wrapManager = null!;
    public List<WrapLayerInfo> currentLayerSet = [];
    public int maxLayers { get; private set; } = FewestLayers;
    public int activeLayer { get; private set; }

    /// <summary>The parent of the entries, a button for each layer.</summary>
    public GameObject entryParent = null!;
    public Text LayerAmountText = null!;
    public Button AddLayerButton = null!;
    public Button UnlockMoreLayersButton = null!;

    /// <summary>Holds the buttons that change the selected layer, such as those that move or copy it.</summary>
    public GameObject LayerTools = null!;
    public Button TextButton = null!;

    readonly List<Button> entries = [];

    static VehiclePreset Build => GarageManager.Instance.GetActiveVehiclePreset();

    /// <summary>The number of additional layers bought for this vehicle.</summary>
    static int Allowance => Build.auxValues[AuxIndex.WrapLayerLimit];

    /// <summary>Loads a copy of the vehicle's saved layers for editing.</summary>
    public void LoadPrefabLayers()
    {
        VehiclePreset build = Build;
        currentLayerSet = WrapManager.DeepCopyLayers(build.wrapLayers ?? []);
        currentLayerSet.ForEach(static layer => layer.RecordLastValues());
        activeLayer = 0;
        maxLayers = Math.Max(FewestLayers, Allowance + FreeLayers);
        Log.Detail($"Got {maxLayers} max layers from {build.vehicleName}, preset max {Allowance}");
    }

    /// <summary>Whether the edited layers differ from the saved ones in number, position or look.</summary>
    public bool IsChanged =>
        !currentLayerSet
            .Select(static layer => layer.layerGuid)
            .SequenceEqual((Build.wrapLayers ?? []).Select(static layer => layer.layerGuid))
        || currentLayerSet.Exists(static layer => layer.HasChanged());

    public void PopulateLayers()
    {
        foreach (Button entry in entries)
            GameObject.Destroy(entry.Object);
        entries.Clear();
        for (int i = 0; i < currentLayerSet.Count; i++)
        {
            int id = i;
            WrapLayerInfo layer = currentLayerSet[i];
            Button entry = entryParent.AddButton(
                layer.wrapCategory == WrapLayerInfo.TextCategory && layer.text is { Length: > 0 }
                    ? $"{i + 1}  {layer.text.Replace('\n', ' ')}"
                    : $"{i + 1}",
                () => ActivateLayer(id),
                ButtonKind.Item
            );
            entry.Along = Align.Start;
            entry.ToTheRight = wrapManager.decalSelector.entryParent;
            entry.Icon =
                layer.wrapCategory == WrapLayerInfo.TextCategory ? Sprite.Icon("letters")
                : SpriteCache.GetSprite(layer.spritePath ?? "") is { } picture ? Sprite.Of(picture)
                : null;
            entry.IsChosen = i == activeLayer;
            entries.Add(entry);
        }
        int count = currentLayerSet.Count;
        AddLayerButton.Label = PaintOffer.IsGift
            ? Labels.T("WrapAdd")
            : $"{Labels.T("WrapAdd")}  {Amounts.Amount(PaintOffer.Layer, Currency.Gold)}";
        AddLayerButton.Object.Active = HasRoom;
        UnlockMoreLayersButton.Object.Active = count >= maxLayers && Allowance < maxAllowedLayers;
        LayerTools.Active = wrapManager.LayerPanel.Active = count > 0;
        // The down key leads on to the buttons for layers, or to the pictures as long as there is no layer.
        AddLayerButton.Below = count > 0 ? LayerTools : wrapManager.decalSelector.entryParent;
        LayerAmountText.Content = $"{count}/{maxLayers} {Labels.T("LAYERS")}";
        ShowActive();
        wrapManager.relay.ShowPrice();
    }

    void ShowActive()
    {
        for (int i = 0; i < entries.Count; i++)
            entries[i].IsChosen = i == activeLayer;
        if (activeLayer < entries.Count)
            entryParent.GetInParents<ScrollView>(true)!.Show(entries[activeLayer].Area);
        TextButton.Object.Active =
            activeLayer < currentLayerSet.Count
            && currentLayerSet[activeLayer].wrapCategory == WrapLayerInfo.TextCategory;
    }

    public void ActivateLayer(int id)
    {
        if (id < 0 || id >= currentLayerSet.Count)
            return;
        activeLayer = id;
        ShowActive();
        WrapLayerInfo layer = currentLayerSet[id];
        wrapManager.decalSelector.OpenCategory(layer.wrapCategory);
        wrapManager.SelectLayer(layer, id);
    }

    /// <summary>Whether the vehicle can have another layer without buying more room.</summary>
    public bool HasRoom => currentLayerSet.Count < maxLayers;

    /// <summary>Adds a layer with the simplest picture. Who works by keys goes on in the list of pictures.</summary>
    public void AddLayer()
    {
        bool isByKeys = Input.KeysWereLast && AddLayerButton.HasFocus;
        AddLayer(0, 0);
        if (isByKeys)
            wrapManager.decalSelector.Focus();
    }

    /// <summary>
    /// Adds a new layer on top of the others, where the camera looks. cat is the category of its picture, and id the
    /// picture's number in that category.
    /// </summary>
    public void AddLayer(int cat, int id)
    {
        WrapLayerInfo layer = new(cat, id);
        wrapManager.PlaceInView(layer);
        currentLayerSet.Add(layer);
        wrapManager.untouched = layer;
        ActivateLayer(currentLayerSet.Count - 1);
        wrapManager.ApplyLayer();
        PopulateLayers();
    }

    public void CopyLayer(int id)
    {
        if (!HasRoom)
            return;
        currentLayerSet.Insert(id + 1, currentLayerSet[id].CopyAsNew());
        ActivateLayer(id + 1);
        wrapManager.ApplyLayer();
        PopulateLayers();
    }

    /// <summary>
    /// Removes the selected layer, after asking the player: the button lies among others that he presses often. A layer for which
    /// he hasn't chosen a picture yet goes without a question.
    /// </summary>
    public void AskToRemove()
    {
        int id = activeLayer;
        if (currentLayerSet[id] == wrapManager.untouched)
            RemoveLayer(id);
        else
            UIManager
                .GetInstance()!
                .AskBeforeLoss(Labels.T("WrapRemoveQ"), () => RemoveLayer(id), "WrapRemove");
    }

    /// <summary>
    /// Removes the selected layer by the Delete key, too. Not while a question covers the menu, where the key belongs to the text
    /// being typed.
    /// </summary>
    protected override void OnFrame()
    {
        if (
            Input.Pressed(Key.Delete)
            && activeLayer < currentLayerSet.Count
            && entries.Exists(Interface.CanReach)
        )
            AskToRemove();
    }

    public void RemoveLayer(int id)
    {
        currentLayerSet.RemoveAt(id);
        if (currentLayerSet.Count == 0)
            wrapManager.currentLayer = null;
        ActivateLayer(Math.Min(activeLayer, currentLayerSet.Count - 1));
        wrapManager.ApplyLayer();
        PopulateLayers();
    }

    /// <summary>Moves a layer up or down by one in the list.</summary>
    public void MoveLayer(int id, bool up)
    {
        int to = up ? id - 1 : id + 1;
        if (to < 0 || to >= currentLayerSet.Count)
            return;
        (currentLayerSet[id], currentLayerSet[to]) = (currentLayerSet[to], currentLayerSet[id]);
        ActivateLayer(to);
        wrapManager.ApplyLayer();
        PopulateLayers();
    }

    public void UnlockMoreLayers()
    {
        int room = (Allowance == 0 ? FewestLayers : Allowance) + MoreLayers;
        Goods.Right more = new(AuxIndex.WrapLayerLimit, room);
        UIManager
            .GetInstance()!
            .Checkout.Sell(
                Labels.T("unlockMoreLayersModal"),
                Order.ForSelected(more, Currency.Gold, PaintOffer.MoreLayers),
                ShowMore
            );

        void ShowMore()
        {
            VehiclePreset build = Build;
            maxLayers = Allowance + FreeLayers;
            PopulateLayers();
            GameEventLogger.LogEvent(
                GameEventLogger.eventType.MoneySpend,
                $"buying more layers, maxLayers = {maxLayers} veh id = {build.modelId} name = {build.vehicleName} "
            );
        }
    }
}
