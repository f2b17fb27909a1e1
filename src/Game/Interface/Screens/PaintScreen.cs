/*
 * Builds the paint menu once and wires it to two components on its root, ColorModalRelay for paint
 * and WrapManager for wraps. The class itself is static and keeps no state: the relay's
 * colorPickerMode says what is being coloured, and the tabs, the target buttons and the heading
 * are only views of it. Clicks go to the relay through SetColorPickerMode, and the handler of its
 * Shown event brings the widgets into line with the mode again.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The paint menu: on the left what can be painted, on the right the colour for it, the vehicle between them.</summary>
static class PaintScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        TouchpadUiFinder.AddTo(root);
        ColorModalRelay relay = root.Add<ColorModalRelay>();
        // The two components need each other, so both are added before either reference is set,
        // and they are linked before any widget is built on them.
        WrapManager wraps = root.Add<WrapManager>();
        (relay.wrapManager, wraps.relay) = (wraps, relay);
        WrapScreen.AddHandles(root, wraps);
        GameObject page = root.AddPage(T("PaintMenu"), relay.Leave);
        Row middle = page.AddRow("Middle").Growing();
        middle.Across = Align.Stretch;
        GameObject left = middle.Object.AddPanel();
        left.Get<Column>()!.Wide(Room.Small).Padding = new Vector2(0, 8);
        Tabs kinds = left.AddTabs(T("PaintColours"), T("PaintWraps"));
        kinds.Changed += kind =>
        {
            // Acts only if the tab and the mode disagree. When the Shown handler sets the tab to 1
            // for Wrap, both sides are true and nothing more happens; without this test, choosing
            // a paint target other than Primary could be thrown back to Primary.
            if (kind == 1 != (relay.colorPickerMode == ColorPickerMode.Wrap))
                relay.SetColorPickerMode(
                    kind == 1 ? ColorPickerMode.Wrap : ColorPickerMode.Primary
                );
        };
        GameObject paints = left.AddScroll();
        Dictionary<ColorPickerMode, Button> targets = AddTargets(paints, relay);
        WrapScreen.AddLayers(left, wraps);
        Column between = middle.Object.AddColumn("Decals").Growing();
        VehicleView.Add(root, between.Object.AddSpace());
        WrapScreen.AddDecals(between, wraps);
        Column right = middle.Object.AddColumn("Right").Wide(Room.Medium);
        GameObject side = right.Object.AddPanel();
        Text name = side.AddText("", TextStyle.Heading);
        relay.colorPicker = side.AddColourPicker();
        relay.colorPicker.Changed += relay.SetTempColor;
        // The picker's alpha channel serves as the paint's gloss, so the relay gets that slider
        // and its text under gloss names.
        relay.ColorGlossSlider = relay.colorPicker.AlphaSlider.Object;
        relay.ColorGlossText = relay.colorPicker.AlphaText;
        WrapScreen.AddSettings(side, relay.colorPicker.Object, wraps);
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("PaintReset"), relay.Reset, icon: "restart");
        Button lights = foot.Object.AddButton(T("PaintLights"), icon: "lights");
        // The button's own IsChosen holds the state: the inner assignment flips it and passes the
        // new value on.
        lights.Clicked += () => relay.ToggleLightsInMenu(lights.IsChosen = !lights.IsChosen);
        WrapScreen.AddSets(foot.Object, wraps);
        foot.Object.AddSpace();
        relay.paintPriceText = foot.Object.AddPriceButton(T("BuyPaint"), "0", relay.AttemptPaint);
        root.AddBalances(ui);
        root.AddMenuKeys();
        relay.Shown += () =>
        {
            bool isWrap = relay.colorPickerMode == ColorPickerMode.Wrap;
            kinds.Value = isWrap ? 1 : 0;
            paints.Parent!.Active = !isWrap;
            name.Content = T("Paint" + relay.colorPickerMode);
            // The swatches belong to the list that was just hidden, and no target button stands
            // for Wrap.
            if (isWrap)
                return;
            foreach ((ColorPickerMode target, Button button) in targets)
                (button.Swatch, button.IsChosen) = (
                    relay.ColorOf(target),
                    target == relay.colorPickerMode
                );
        };
        // The lamps and the set of paintable parts can differ each time the menu appears, so
        // buttons are hidden or shown here rather than built anew.
        root.Add<WhenShown>().Act = () =>
        {
            lights.IsChosen = ui.Workshop.LampsAreOn;
            foreach ((ColorPickerMode target, Button button) in targets)
                button.Object.Active = relay.Has(target);
        };
    }

    /// <summary>For who reviews screens: shows one page after the other, and names it.</summary>
    internal static IEnumerable<string> Looks(UIManager ui)
    {
        ColorModalRelay relay = ui.GetInChildren<ColorModalRelay>(true)!;
        yield return "";
        relay.SetColorPickerMode(ColorPickerMode.Wrap);
        // Fills the wrap page with three layers, numbered 0 to 2, so that the list isn't empty in
        // the view.
        for (int cat = 0; cat < 3; cat++)
            relay.wrapManager.wrapLayerSelector.AddLayer(cat, cat);
        yield return "Wraps";
        relay.wrapManager.decalSelector.CloseCategory();
        relay.wrapManager.SettingPages.Value = 1;
        yield return "Placing";
    }

    static Dictionary<ColorPickerMode, Button> AddTargets(GameObject list, ColorModalRelay relay)
    {
        list.Get<Column>()!.Gap = 0;
        Dictionary<ColorPickerMode, Button> targets = [];
        foreach (ColorPickerMode target in Enum.GetValues<ColorPickerMode>())
        {
            // Wraps have their own tab, so the returned dictionary has no entry for this mode.
            if (target == ColorPickerMode.Wrap)
                continue;
            // The text key comes from the enum member's name, so Primary needs a text
            // "PaintPrimary"; renaming a member changes its key here and in the heading.
            Button button = list.AddButton(
                T("Paint" + target),
                () => relay.SetColorPickerMode(target),
                ButtonKind.Item
            );
            button.Along = Align.Start;
            targets[target] = button;
        }
        targets[ColorPickerMode.Primary].IsFirst = true;
        return targets;
    }
}
