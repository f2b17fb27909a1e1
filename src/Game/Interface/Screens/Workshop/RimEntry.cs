namespace Vostrane.Game;

/// <summary>A rim in the list: its picture, and how many variants it has.</summary>
public sealed class RimEntry : Component
{
    public int myIndex { get; private set; }
    public Button myButton { get; private set; } = null!;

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
        button.Area.Least = new Vector2(0, 92);
        if (Resources.Load<ImageTexture>("Rims/Thumbnails/" + path) is { } picture)
            button.Object.AddPicture(Sprite.Of(picture)).Area.Fill(5);
        if (variants > 1)
            button
                .Object.AddText($"{variants}", TextStyle.Caption, Tone.Quiet)
                .Area.Pin(1, 1, right: -8, down: -4);
        RimEntry made = button.Object.Add<RimEntry>();
        (made.myIndex, made.myButton) = (id, button);
        return made;
    }
}
