/*
 * Lays out the paint menu and wires it to a ColorModalRelay on the same root, which holds the
 * mode, the colour being tried and the purchase. A target button sets the relay's mode, the picker
 * passes each change to the relay, and the foot resets, buys or switches the lamps. In the other
 * direction the relay's Shown event brings heading, swatches and the chosen button up to date.
 * Leaving the page discards the colour.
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
        GameObject page = root.AddPage(T("PaintMenu"), relay.DiscardColor);
        Row middle = page.AddRow("Middle").Growing();
        middle.Across = Align.Start;
        Dictionary<ColorPickerMode, Button> targets = AddTargets(middle.Object, relay);
        middle.Object.AddSpace();
        GameObject side = middle.Object.AddPanel();
        side.Get<RectArea>()!.Wide(Room.Medium);
        Text name = side.AddText("", TextStyle.Heading);
        relay.colorPicker = side.AddColourPicker();
        // The picker has to be stored in the relay before this line, which reads it back from
        // there; the gloss controls below are likewise parts of the same picker.
        relay.colorPicker.Changed += relay.SetTempColor;
        relay.ColorGlossSlider = relay.colorPicker.AlphaSlider.Object;
        relay.ColorGlossText = relay.colorPicker.AlphaText;
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("PaintReset"), relay.ResetColors, icon: "restart");
        Button lights = foot.Object.AddButton(T("PaintLights"), icon: "lights");
        // The assignment flips the button's mark and passes on the new value, so mark and lamps
        // change in one step.
        lights.Clicked += () => relay.ToggleLightsInMenu(lights.IsChosen = !lights.IsChosen);
        foot.Object.AddSpace();
        relay.paintPriceText = foot.Object.AddPriceButton(T("BuyPaint"), "0", relay.AttemptPaint);
        root.AddBalances(ui);
        root.AddMenuKeys();
        // Repaints the menu from the relay's state instead of tracking clicks. In mode Primary,
        // for instance, the heading reads T("PaintPrimary") and only that target is marked as
        // chosen.
        relay.Shown += () =>
        {
            name.Content = T("Paint" + relay.colorPickerMode);
            foreach ((ColorPickerMode target, Button button) in targets)
                (button.Swatch, button.IsChosen) = (
                    relay.ColorOf(target),
                    target == relay.colorPickerMode
                );
        };
        // Takes the mark from the real state of the lamps, which may have changed while the menu
        // was away.
        root.Add<WhenShown>().Act = () => lights.IsChosen = ui.LampsAreOn;
    }

    static Dictionary<ColorPickerMode, Button> AddTargets(GameObject parent, ColorModalRelay relay)
    {
        GameObject panel = parent.AddPanel();
        panel.Get<RectArea>()!.Wide(Room.Small);
        panel.Get<Column>()!.Padding = Vector2.Zero;
        GameObject list = panel.AddScroll();
        list.Get<Column>()!.Gap = 0;
        Dictionary<ColorPickerMode, Button> targets = [];
        foreach (ColorPickerMode target in Enum.GetValues<ColorPickerMode>())
        {
            // Wrap gets no button and no entry in the dictionary, so looking it up there would
            // throw.
            if (target == ColorPickerMode.Wrap)
                continue;
            Button button = list.AddButton(
                T("Paint" + target),
                () => relay.SetColorPickerMode(target),
                ButtonKind.Item
            );
            button.Along = Align.Start;
            targets[target] = button;
        }
        // Both lookups rely on Lights and Primary being members of the enum that the loop did not
        // skip.
        relay.HeadlightPaintTab = targets[ColorPickerMode.Lights].Object;
        targets[ColorPickerMode.Primary].IsFirst = true;
        return targets;
    }
}
