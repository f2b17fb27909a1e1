/*
 * Builds the controls for editing wraps and hands them to WrapManager, WrapLayerSelector and
 * DecalSelector, whose methods run when a control is used. No state is kept here: references go
 * into fields of those objects, and buttons that act on a layer look it up when pressed, not when
 * built. The containers for layers, pictures, settings pages and whole wraps are also added to
 * wraps.WrapParent; the handles over the layer are not.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The paint menu's part for wraps: layers on the left, pictures for them below, and how each one lies.</summary>
static class WrapScreen
{
    /// <summary>The frame over the layer in hand, with its handles.</summary>
    public static void AddHandles(GameObject root, WrapManager wraps)
    {
        GameObject layer = root.AddLayer("Gizmo");
        wraps.gizmo = layer.Add<PlacingFrame>();
        // The turning handle is 130 units larger than the moving one and is created first. Later
        // siblings lie on top, so where the two overlap, a drag meets the moving handle.
        wraps.rotDragger = Handle("Turn", 2 * PlacingFrame.Radius + 60).Add<DragRotate>();
        GameObject mover = Handle("Move", 2 * PlacingFrame.Radius - 70);
        wraps.posDragger = mover.Add<DragArea>();
        wraps.posDragger.Dragged += wraps.DragTo;
        wraps.sizeDragger = Handle("Size", 64).Add<DragResize>();
        wraps.widthDragger = Handle("Width", 64).Add<DragResize>();

        GameObject Handle(string name, float size)
        {
            GameObject handle = new(name, layer);
            RectArea area = handle.Add<RectArea>();
            (area.AnchorMin, area.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            // A single number makes the handle square. Both anchors are the same point, so this is
            // its full size and doesn't stretch with the layer.
            area.Size = new Vector2(size);
            return handle;
        }
    }

    public static void AddLayers(GameObject parent, WrapManager wraps)
    {
        GameObject panel = parent.AddColumn("Layers").Growing().Object;
        wraps.WrapParent.Add(panel);
        // Selector and manager refer to each other, so both links are set before any button can
        // call them.
        WrapLayerSelector layers = panel.Add<WrapLayerSelector>();
        (wraps.wrapLayerSelector, layers.wrapManager) = (layers, wraps);
        GameObject list = panel.AddScroll();
        list.Get<Column>()!.Gap = 0;
        // Entries get a column of their own inside the scroll area, so that rows added later stay
        // above the two buttons and the amount.
        layers.entryParent = list.AddColumn("Entries").Object;
        layers.entryParent.Get<Column>()!.Gap = 0;
        layers.AddLayerButton = list.AddItem(T("WrapAdd"), "plus", layers.AddLayer);
        layers.UnlockMoreLayersButton = list.AddItem(
            T("WrapMoreRoom"),
            "lock",
            layers.UnlockMoreLayers
        );
        layers.LayerAmountText = list.AddText(" ", TextStyle.Caption, Tone.Quiet);
        Row tools = panel.AddRow("Tools");
        (tools.Gap, tools.Padding) = (4, new Vector2(10, 8));
        layers.LayerTools = tools.Object;
        // The lambdas read activeLayer at the moment of the click, so the tools follow the
        // selection without being rebuilt.
        Tool("up", () => layers.MoveLayer(layers.activeLayer, true));
        Tool("down", () => layers.MoveLayer(layers.activeLayer, false));
        Tool("copy", () => layers.CopyLayer(layers.activeLayer));
        // Without a current layer, or if it has no text, the editor opens with an empty line.
        layers.TextButton = Tool(
            "letters",
            () => wraps.OpenTextEditor(wraps.currentLayer?.text ?? "")
        );
        Tool("bin", () => layers.RemoveLayer(layers.activeLayer));

        Button Tool(string icon, Action act) =>
            tools.Object.AddButton("", act, ButtonKind.Plain, icon);
    }

    /// <summary>The pictures to choose from, along the lower edge.</summary>
    public static void AddDecals(Column column, WrapManager wraps)
    {
        GameObject panel = column.Object.AddPanel();
        panel.Get<Column>()!.Padding = new Vector2(12, 6);
        wraps.WrapParent.Add(panel);
        DecalSelector decals = panel.Add<DecalSelector>();
        (wraps.decalSelector, decals.wrapManager) = (decals, wraps);
        Row row = panel.AddRow("Decals");
        // The back button stands beside the scroll area, not in it, so it stays within reach
        // however far the pictures are scrolled.
        decals.backButton = row.Object.AddButton("", decals.CloseCategory, icon: "back");
        decals.entryParent = row.Object.AddScroll(true);
    }

    /// <summary>How the layer in hand lies, on a page beside its colour.</summary>
    public static void AddSettings(GameObject panel, GameObject picker, WrapManager wraps)
    {
        wraps.LayerPanel = panel;
        Tabs pages = wraps.SettingPages = panel.AddTabs();
        // New children go to the end, so the tabs are moved to second place in the panel, after
        // its first child.
        pages.Object.SiblingIndex = 1;
        wraps.WrapParent.Add(pages.Object);
        Column column = panel.AddColumn("Placing");
        column.Gap = 6;
        GameObject list = column.Object;
        // The colour page is the picker passed in by the caller; only the placing page is built
        // here.
        pages.Add(T("WrapColour"), picker);
        pages.Add(T("WrapPlacing"), list);
        wraps.MirrorToggle = list.AddToggle(T("WrapMirror"), false, wraps.SetMirror);
        wraps.MirrorFlipToggle = list.AddToggle(T("WrapMirrorFlip"), false, wraps.SetMirrorFlip);
        wraps.FlipToggle = list.AddToggle(T("WrapFlip"), false, wraps.SetFlip);
        wraps.BackfaceToggle = list.AddToggle(T("WrapBackface"), false, wraps.SetBackface);
        wraps.PenetrationSlider = Factor("WrapDepth", wraps.SetPenetration);
        wraps.NormalSlider = Factor("WrapStrength", wraps.SetNormalMult);
        wraps.GizmoLock = list.AddToggle(T("WrapLock"), false, wraps.ToggleGizmoLock);
        Row moves = list.AddRow("Moves");
        moves.Gap = 6;
        Move("left", () => wraps.Nudge(-1, 0));
        Move("right", () => wraps.Nudge(1, 0));
        Move("up", () => wraps.Nudge(0, 1));
        Move("down", () => wraps.Nudge(0, -1));
        // The factors are reciprocals: 1 / 1.1 is about 0.909, and times 1.1 that gives 1 again,
        // so one minus and one plus cancel out.
        Move("minus", () => wraps.Enlarge(1 / 1.1f));
        Move("plus", () => wraps.Enlarge(1.1f));
        Row turns = list.AddRow("Turns");
        turns.Gap = 6;
        // For these two buttons true means the negative direction; for the next two it chooses 90°
        // over 0°.
        turns.Object.AddButton("-45°", () => wraps.RotateButton(true)).Growing();
        turns.Object.AddButton("+45°", () => wraps.RotateButton(false)).Growing();
        turns.Object.AddButton("0°", () => wraps.RotateSnapButton(false)).Growing();
        turns.Object.AddButton("90°", () => wraps.RotateSnapButton(true)).Growing();
        list.AddButton(T("WrapView"), wraps.CycleOrthoMode, icon: "camera");

        void Move(string icon, Action act) => moves.Object.AddButton("", act, icon: icon).Growing();

        // Both sliders end at 0.05, so neither factor can be set to zero here.
        Slider Factor(string id, Action<float> changed) =>
            list.AddSlider(T(id), 0.05f, 1, 1, changed, static v => $"{v:0.00}");
    }

    /// <summary>Buttons for whole wraps.</summary>
    public static void AddSets(GameObject foot, WrapManager wraps)
    {
        Row sets = foot.AddRow("Sets");
        wraps.WrapParent.Add(sets.Object);
        wraps.copyButton = sets.Object.AddButton(T("WrapCopy"), wraps.CopyLayers, icon: "copy");
        wraps.pasteButton = sets.Object.AddButton(T("WrapPaste"), wraps.PasteLayers, icon: "paste");
        wraps.SetDefaultsButton = sets.Object.AddButton(
            T("WrapOwn"),
            wraps.LoadDefaultWraps,
            icon: "truck"
        );
    }
}
