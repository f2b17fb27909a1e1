/*
 * Builds the paint menu's controls once, in the constructor, and wires them to the colour preview.
 * A tab or part button calls SetColorPickerMode and the picker calls SetTempColor; a changed mode
 * or part colour then passes through ShowColour to ShowTarget, which writes the state back to the
 * tabs and swatches. Open calls ShowTargets to hide the buttons of parts that this vehicle lacks.
 * Frame offers buying and sticker moving by key or pad, and AddKeys shows the matching hints.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Layout of the paint menu: the parts to paint on the left, the colour picker on the right, the vehicle between them.
/// </summary>
sealed partial class ColorModalRelay
{
    readonly Tabs kinds;
    readonly GameObject paints;
    readonly Dictionary<ColorPickerMode, Button> targets;
    readonly Text name;
    readonly Text partPrice;
    readonly Button lights;

    public ColorModalRelay(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        WrapManager wraps = root.Add<WrapManager>();
        (wrapManager, wraps.relay) = (wraps, this);
        wraps.AddHandles(root);
        GameObject page = root.AddPage(T("PaintMenu"), Leave);
        Row middle = page.AddRow("Middle").Growing();
        middle.Across = Align.Stretch;
        GameObject left = middle.Object.AddPanel();
        left.Get<Column>()!.Wide(Room.Small).Padding = new Vector2(0, 8);
        kinds = left.AddTabs(T("PaintColours"), T("PaintWraps"));
        kinds.Changed += kind =>
        {
            // Nothing to do if the tab and the mode already agree. With Bumper1 selected, tab 0
            // gives false == false and returns, so the part stays selected instead of falling back
            // to Primary. This also stops a loop should ShowTarget's own change of the tab arrive
            // here.
            if (kind == 1 == (colorPickerMode == ColorPickerMode.Wrap))
                return;
            SetColorPickerMode(kind == 1 ? ColorPickerMode.Wrap : ColorPickerMode.Primary);
            // The next press mustn't buy the paint: whoever turns the page by keys wants to choose there.
            if (Input.KeysWereLast)
                kinds.Focus();
        };
        paints = left.AddScroll();
        targets = AddTargets(paints);
        wraps.AddLayers(left);
        Column between = middle.Object.AddColumn("Decals").Growing();
        VehicleView.Add(root, between.Object.AddSpace());
        wraps.AddDecals(between);
        Column right = middle.Object.AddColumn("Right").Wide(Room.Medium);
        GameObject side = right.Object.AddPanel();
        Row head = side.AddRow("Head");
        name = head.Object.AddText("", TextStyle.Heading).Growing();
        partPrice = head.Object.AddText("", TextStyle.Strong, Tone.Accent);
        colorPicker = side.AddColourPicker();
        colorPicker.Done = T("Apply");
        // SetTempColor ignores changes while listening is false, so colours that the menu itself
        // puts into the picker don't count as choices.
        colorPicker.Changed += SetTempColor;
        ColorGlossSlider = colorPicker.AlphaSlider.Object;
        ColorGlossText = colorPicker.AlphaText;
        wraps.AddSettings(side, colorPicker.Object);
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("PaintReset"), Reset, icon: "restart");
        lights = foot.Object.AddButton(T("PaintLights"), icon: "lights");
        // The assignment flips the button first and passes on its new state, so button and lamps
        // change together. ShowTargets sets the starting state from the lamps.
        lights.Clicked += () => ToggleLightsInMenu(lights.IsChosen = !lights.IsChosen);
        wraps.AddSets(foot.Object);
        foot.Object.AddSpace();
        paintPriceText = foot.Object.AddPriceButton(T("BuyPaint"), "0", AttemptPaint);
        root.AddBalances(ui);
        AddKeys(root.AddKeyHints());
    }

    /// <summary>Adds hints for the keys, which do other things while they move a sticker.</summary>
    void AddKeys(KeyHints hints)
    {
        hints.Add("← ↑ ↓ →", "L", T("WrapMove"), "", () => wrapManager.IsGuided);
        hints.Add("PgUp PgDn", "LB RB", T("WrapSize"), "", () => wrapManager.IsGuided);
        hints.Add("Enter", "A", T("Apply"), "", () => wrapManager.IsGuided);
        Free("M", "X", "WrapMove", () => wrapManager.CanGuide);
        Free("PgUp PgDn", "LB RB", "KeyNextPage");
        Free("Enter", "A", "KeySelect");
        Free("Esc", "B", "KeyBack");
        Free("P", "Y", "BuyPaint");

        // Adds a hint for when no sticker is being moved, the opposite of the three hints above.
        // Without a condition, when?.Invoke() is null, and null != false is true, so the hint then
        // depends on IsGuided alone.
        void Free(string key, string pad, string does, Func<bool>? when = null) =>
            hints.Add(
                key,
                pad,
                T(does),
                "",
                () => !wrapManager.IsGuided && when?.Invoke() != false
            );
    }

    protected override void Frame()
    {
        if (
            (Input.Pressed(Key.P) || Input.Pressed(PadButton.North))
            && !Interface.TookKeys
            && Interface.CanReach(paintPriceText)
        )
            AttemptPaint();
        // The price button serves as the test of reach here too, although this key doesn't press
        // it.
        if (
            (Input.Pressed(Key.M) || Input.Pressed(PadButton.West))
            && !Interface.TookKeys
            && wrapManager.CanGuide
            && Interface.CanReach(paintPriceText)
        )
            wrapManager.BeginGuiding();
    }

    /// <summary>Shows the name of the part being painted, and all previewed colours.</summary>
    void ShowTarget()
    {
        bool isWrap = colorPickerMode == ColorPickerMode.Wrap;
        // colorPickerMode is already set at this point, so the tabs' handler finds both in
        // agreement and changes nothing.
        kinds.Value = isWrap ? 1 : 0;
        paints.Parent!.Active = !isWrap;
        name.Content = T("Paint" + colorPickerMode);
        partPrice.Content = isWrap ? "" : PriceOfPart;
        // The swatches may go stale while their list is hidden; choosing a part again runs this
        // method and updates them.
        if (isWrap)
            return;
        foreach ((ColorPickerMode target, Button button) in targets)
            (button.Swatch, button.IsChosen) = (ColorOf(target), target == colorPickerMode);
    }

    /// <summary>Shows buttons for the parts that this vehicle can have painted.</summary>
    void ShowTargets()
    {
        lights.IsChosen = Ui.Workshop.LampsAreOn;
        // Has returns true while there is no vehicle, so then only the button for lights can be
        // hidden, which depends on the login.
        foreach ((ColorPickerMode target, Button button) in targets)
            button.Object.Active = Has(target);
    }

    /// <summary>Shows each page of the menu in turn, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        // Each step runs only when the caller asks for the next name, and builds on the state that
        // the earlier steps left.
        yield return "";
        SetColorPickerMode(ColorPickerMode.Wrap);
        for (int cat = 0; cat < 3; cat++)
            wrapManager.wrapLayerSelector.AddLayer(cat, cat);
        yield return "Wraps";
        wrapManager.decalSelector.CloseCategory();
        wrapManager.SettingPages.Value = 1;
        yield return "Placing";
        wrapManager.BeginGuiding();
        yield return "Moving";
    }

    Dictionary<ColorPickerMode, Button> AddTargets(GameObject list)
    {
        list.Get<Column>()!.Gap = 0;
        Dictionary<ColorPickerMode, Button> targets = [];
        foreach (ColorPickerMode target in Enum.GetValues<ColorPickerMode>())
        {
            // Wraps have their own tab, and ColorOf throws for this mode. Any other new mode gets
            // a button here by itself, so it needs a case in ColorOf, a material in MaterialOf and
            // a label.
            if (target == ColorPickerMode.Wrap)
                continue;
            Button button = list.AddButton(
                T("Paint" + target),
                () => SetColorPickerMode(target),
                ButtonKind.Item
            );
            button.Along = Align.Start;
            targets[target] = button;
        }
        targets[ColorPickerMode.Primary].IsFirst = true;
        return targets;
    }
}
