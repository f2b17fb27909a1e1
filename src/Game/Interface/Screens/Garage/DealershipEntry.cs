namespace Vostrane.Game;

/// <summary>A vehicle's card in the dealership's list, with its picture, name and price.</summary>
public sealed class DealershipEntry : Component
{
    Button myButton = null!;

    /// <summary>
    /// Adds a vehicle's card to the dealership's list. <c>level</c> is the average level of the vehicle's upgrades; cards of
    /// stock vehicles don't show it.
    /// </summary>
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
            Mark(marks.Object, Labels.T("Level", level), Surface.Shade, Tone.Normal);
        if (isNew)
            Mark(marks.Object, Labels.T("NewModel"), Surface.Shade, Tone.Accent);
        DealershipEntry made = card.Object.Add<DealershipEntry>();
        made.myButton = card;
        return made;
    }

    static RectArea Mark(GameObject parent, string word, Surface box, Tone tone)
    {
        Row mark = parent.AddRow("Mark");
        mark.Padding = new Vector2(10, 3);
        mark.Object.Add<Box>().Surface = box;
        mark.Object.AddText(word, TextStyle.Caption, tone);
        return mark.Object.Get<RectArea>()!;
    }

    /// <summary>
    /// Writes the price above the name, in green if the player can pay it. Null is for a vehicle that is still locked: it
    /// gets a lock instead.
    /// </summary>
    public void ShowPrice((int Amount, Currency Currency)? price)
    {
        if (price is not var (amount, currency))
        {
            Picture locked = Object.AddIcon("lock", Tone.Quiet);
            locked.Area.Pin(0, 1, 24, 24, 12, -40);
            return;
        }
        Mark(
                Object,
                Amounts.Price(amount, currency),
                Surface.Shade,
                Amounts.IsPayable(amount, currency) ? Tone.Good : Tone.Quiet
            )
            .Pin(0, 1, right: 9, down: -42);
    }

    public void SetInteractable(bool set) =>
        (myButton.Interactable, myButton.IsChosen) = (set, !set);
}
