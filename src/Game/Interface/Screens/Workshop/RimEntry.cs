/*
 * Builds one card of the rim grid in Add and sends its clicks to the RimLister, which keeps the
 * entry to highlight it and update its price.
 */
namespace Vostrane.Game;

/// <summary>A rim in the list: its picture, its price, and how many variants it has.</summary>
public sealed class RimEntry : Component
{
    /// <summary>
    /// Index in the list of all rims, not the place in the grid: RimLister skips rims without
    /// prefabs, so the two can differ.
    /// </summary>
    public int myIndex { get; private set; }
    public Button myButton { get; private set; } = null!;

    Text price = null!;

    /// <summary>Shows what the rim costs now; nothing if the player owns it.</summary>
    public void ShowPrice(int points) => price.Content = points == 0 ? "" : Labels.Grouped(points);

    internal static RimEntry Add(
        GameObject grid,
        RimLister lister,
        int id,
        string path,
        int variants
    )
    {
        Button button = grid.AddButton("", () => lister.OnClick(id), ButtonKind.Card);
        button.Object.Name = "Rim " + path;
        button.Area.Least = new Vector2(0, 112);
        // Without a picture the card still appears and can be clicked, with just its texts.
        if (Resources.Load<ImageTexture>("Rims/Thumbnails/" + path) is { } picture)
        {
            RectArea area = button.Object.AddPicture(Sprite.Of(picture)).Area;
            area.Fill(5);
            (area.Size, area.Offset) = (new Vector2(-10, -30), new Vector2(0, -10));
        }
        if (variants > 1)
            button
                .Object.AddText($"{variants}", TextStyle.Caption, Tone.Quiet)
                .Area.Pin(1, 0, right: -8, down: 4);
        RimEntry made = button.Object.Add<RimEntry>();
        (made.myIndex, made.myButton) = (id, button);
        // Stays empty until RimLister.ShowPrices fills it in.
        made.price = button.Object.AddText("", TextStyle.Caption);
        made.price.Area.Pin(0.5f, 1, down: -4);
        return made;
    }
}
