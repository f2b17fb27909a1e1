using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Layout of the wrap editor: layers on the left, pictures to choose from at the bottom, and the settings of the selected
/// layer.
/// </summary>
public sealed partial class WrapManager
{
    /// <summary>Adds the frame over the selected layer, with its handles.</summary>
    public void AddHandles(GameObject root)
    {
        GameObject layer = root.AddLayer("Gizmo");
        gizmo = layer.Add<PlacingFrame>();
        rotDragger = Handle("Turn", 2 * PlacingFrame.Radius + 60).Add<DragRotate>();
        GameObject mover = Handle("Move", 2 * PlacingFrame.Radius - 70);
        posDragger = mover.Add<DragArea>();
        posDragger.Dragged += DragTo;
        posDragger.Guided = Guide;
        sizeDragger = Handle("Size", 64).Add<DragResize>();
        widthDragger = Handle("Width", 64).Add<DragResize>();

        GameObject Handle(string name, float size)
        {
            GameObject handle = new(name, layer);
            RectArea area = handle.Add<RectArea>();
            (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            area.Size = new Vector2(size);
            return handle;
        }
    }

    public void AddLayers(GameObject parent)
    {
        GameObject panel = parent.AddColumn("Layers").Growing().Object;
        WrapParent.Add(panel);
        WrapLayerSelector layers = panel.Add<WrapLayerSelector>();
        (wrapLayerSelector, layers.wrapManager) = (layers, this);
        GameObject list = panel.AddScroll();
        list.Get<Column>()!.Gap = 0;
        layers.entryParent = list.AddColumn("Entries").Object;
        layers.entryParent.Get<Column>()!.Gap = 0;
        layers.AddLayerButton = list.AddItem(T("WrapAdd"), "plus", layers.AddLayer);
        layers.UnlockMoreLayersButton = list.AddItem(
            Priced("WrapMoreRoom", PaintOffer.MoreLayers),
            "lock",
            layers.UnlockMoreLayers
        );
        layers.LayerAmountText = list.AddText(" ", TextStyle.Caption, Tone.Quiet);
        Row tools = panel.AddRow("Tools");
        (tools.Gap, tools.Padding) = (4, new Vector2(10, 8));
        layers.LayerTools = tools.Object;
        Tool("up", () => layers.MoveLayer(layers.activeLayer, true));
        Tool("down", () => layers.MoveLayer(layers.activeLayer, false));
        Tool("copy", () => layers.CopyLayer(layers.activeLayer));
        layers.TextButton = Tool(
            "letters",
            () => AskForText("WrapText", currentLayer?.text ?? "", SetWrapText)
        );
        Tool("bin", layers.AskToRemove);

        static string Priced(string id, int gold) =>
            $"{T(id)}  {Amounts.Amount(gold, Currency.Gold)}";

        Button Tool(string icon, Action act) =>
            tools.Object.AddButton("", act, ButtonKind.Plain, icon);
    }

    /// <summary>Adds the list of pictures that a layer of the wrap can show, along the lower edge of the screen.</summary>
    public void AddDecals(Column column)
    {
        GameObject panel = column.Object.AddPanel();
        panel.Get<Column>()!.Padding = new Vector2(12, 6);
        WrapParent.Add(panel);
        DecalSelector decals = panel.Add<DecalSelector>();
        (decalSelector, decals.wrapManager) = (decals, this);
        Row row = panel.AddRow("Decals");
        decals.backButton = row.Object.AddButton("", decals.CloseCategory, icon: "back");
        // This button comes after the page's own way back, so Escape leads from the pictures to their categories first.
        decals.backButton.IsBack = true;
        decals.entryParent = row.Object.AddScroll(true);
    }

    /// <summary>Adds two pages of settings for the selected layer: its colour, and its position and size.</summary>
    public void AddSettings(GameObject panel, GameObject picker)
    {
        LayerPanel = panel;
        Tabs pages = SettingPages = panel.AddTabs();
        pages.Object.SiblingIndex = 1;
        pages.TakesPageKeys = false;
        WrapParent.Add(pages.Object);
        Column column = panel.AddColumn("Placing");
        column.Gap = 6;
        GameObject list = column.Object;
        pages.Add(T("WrapColour"), picker);
        pages.Add(T("WrapPlacing"), list);
        MirrorToggle = list.AddToggle(T("WrapMirror"), false, SetMirror);
        MirrorFlipToggle = list.AddToggle(T("WrapMirrorFlip"), false, SetMirrorFlip);
        FlipToggle = list.AddToggle(T("WrapFlip"), false, SetFlip);
        BackfaceToggle = list.AddToggle(T("WrapBackface"), false, SetBackface);
        PenetrationSlider = Factor("WrapDepth", SetPenetration);
        NormalSlider = Factor("WrapStrength", SetNormalMult);
        GizmoLock = list.AddToggle(T("WrapLock"), false, ToggleGizmoLock);
        Row moves = list.AddRow("Moves");
        moves.Gap = 6;
        Move("left", () => Nudge(-1, 0));
        Move("right", () => Nudge(1, 0));
        Move("up", () => Nudge(0, 1));
        Move("down", () => Nudge(0, -1));
        Move("minus", () => Enlarge(1 / 1.1f));
        Move("plus", () => Enlarge(1.1f));
        Row turns = list.AddRow("Turns");
        turns.Gap = 6;
        turns.Object.AddButton("-45°", () => RotateButton(true)).Growing();
        turns.Object.AddButton("+45°", () => RotateButton(false)).Growing();
        turns.Object.AddButton("0°", () => RotateSnapButton(false)).Growing();
        turns.Object.AddButton("90°", () => RotateSnapButton(true)).Growing();
        list.AddButton(T("WrapView"), CycleOrthoMode, icon: "camera");

        void Move(string icon, Action act) =>
            moves.Object.AddButton("", act, icon: icon).Growing().Repeats = true;

        // The pictures lie lower than the list of layers. Without this, the right key would jump over them to the colours.
        Button bin = wrapLayerSelector.LayerTools.GetAllInChildren<Button>(true)[^1];
        foreach (Button last in (Button[])[bin, wrapLayerSelector.AddLayerButton])
            last.ToTheRight = decalSelector.entryParent;

        // To the left of these rows lies the bin for layers, where nobody means to go.
        foreach (Row row in (Row[])[moves, turns])
            row.Object.GetAllInChildren<Button>(true)[0].ToTheLeft = decalSelector.entryParent;

        Slider Factor(string id, Action<float> changed) =>
            list.AddSlider(T(id), 0.05f, 1, 1, changed, static v => $"{v:0.00}");
    }

    /// <summary>Adds buttons that copy and paste a whole wrap, or restore the one that the vehicle was sold with.</summary>
    public void AddSets(GameObject foot)
    {
        Row sets = foot.AddRow("Sets");
        WrapParent.Add(sets.Object);
        copyButton = sets.Object.AddButton(T("WrapCopy"), CopyLayers, icon: "copy");
        pasteButton = sets.Object.AddButton(T("WrapPaste"), PasteLayers, icon: "paste");
        SetDefaultsButton = sets.Object.AddButton(T("WrapOwn"), LoadDefaultWraps, icon: "truck");
    }
}
