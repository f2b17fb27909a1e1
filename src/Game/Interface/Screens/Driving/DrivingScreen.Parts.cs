/*
 * Builds the column for the sliders of movable parts and one row in it: icon, minus pad, slider,
 * plus pad. Column and row are both handed to the manager switched off, so nothing shows until
 * each of them is activated.
 */
namespace Vostrane.Game;

static partial class DrivingScreen
{
    /// <summary>Sliders for what the vehicle's parts can move, below the switches.</summary>
    static void AddMovingParts(GameObject root, ControlUIManager hud)
    {
        Column column = root.AddColumn("MovingParts");
        column.Gap = 8;
        column.Get<RectArea>()!.Pin(1, 0, right: -24, down: 112);
        column.Object.Active = false;
        hud.AuxControlParent = column.Object;
        Row row = column.Object.AddRow("Part");
        (row.Gap, row.Padding) = (8, new Vector2(12, 6));
        row.Object.Add<Box>().Surface = Surface.Shade;
        row.Object.AddIcon("partSlide").Area.Size = new Vector2(36);
        AddEnd("minus");
        // Runs from -1 to 1 and starts in the middle, so a part can be moved both ways.
        Slider slider = row.Object.AddSlider("", -1, 1, 0);
        (slider.SpringsBack, slider.Reach) = (true, false);
        AddEnd("plus");
        row.Object.Active = false;
        hud.AuxControlPrefab = row.Object;

        void AddEnd(string icon) =>
            row.Object.AddButton("", null, ButtonKind.Pad, icon).Area.Size = new Vector2(60);
    }
}
