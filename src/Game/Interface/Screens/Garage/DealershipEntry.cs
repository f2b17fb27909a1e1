namespace Vostrane.Game;

/// <summary>One vehicle in the dealership's strip.</summary>
public sealed class DealershipEntry : Component
{
    Button myButton = null!;

    /// <summary>Stock vehicles have no level to show.</summary>
    public static DealershipEntry Make(
        GameObject parent,
        VehiclePreset build,
        string? ready,
        int level,
        int index,
        bool isNew,
        bool stock
    )
    {
        Button card = parent.AddVehicle(build, ready);
        card.OnClick = () => UIManager.GetInstance()?.Dealership.SelectSpecificShopVehicle(index);
        Row marks = card.Object.AddRow("Marks");
        marks.Get<RectArea>()!.Pin(1, 0, right: -9, down: 8);
        if (!stock)
            Mark(Labels.T("Level", level), Surface.Shade, Tone.Normal);
        if (isNew)
            Mark(Labels.T("New"), Surface.Accent, Tone.OnAccent);
        DealershipEntry made = card.Object.Add<DealershipEntry>();
        made.myButton = card;
        return made;

        void Mark(string word, Surface box, Tone tone)
        {
            Row mark = marks.Object.AddRow("Mark");
            mark.Padding = new Vector2(10, 3);
            mark.Object.Add<Box>().Surface = box;
            mark.Object.AddText(word, TextStyle.Caption, tone);
        }
    }

    public void SetInteractable(bool set) =>
        (myButton.Interactable, myButton.IsChosen) = (set, !set);
}
