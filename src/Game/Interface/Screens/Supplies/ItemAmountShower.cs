using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>
/// A row that shows how many of each consumable the player has, or how many an offer contains; kinds with none are hidden.
/// </summary>
public sealed class ItemAmountShower : Component
{
    /// <summary>The cells of the row, one for each kind of consumable.</summary>
    (GameObject Cell, ConsumableInfo Info)[] cells = [];

    Text heading = null!;

    /// <summary>Whether the row says what it shows, because the screen around it is about something else.</summary>
    public bool HasHeading { get; set; }

    /// <summary>Adds a row with a cell for each kind of consumable, and a heading.</summary>
    public static ItemAmountShower Add(GameObject parent)
    {
        GameObject row = parent.AddRow("Items").Object;
        row.Active = false;
        ItemAmountShower made = row.Add<ItemAmountShower>();
        made.heading = row.AddText("", TextStyle.Small, Tone.Quiet);
        made.cells = [.. Enum.GetValues<ConsumableType>().Select(Add)];
        row.Active = true;
        return made;

        (GameObject, ConsumableInfo) Add(ConsumableType kind)
        {
            Row cell = row.AddRow($"{kind}");
            cell.Gap = 6;
            Picture picture = cell.Object.AddPicture(PictureOf(kind));
            Text amount = cell.Object.AddText("", TextStyle.Strong);
            amount.StandsOut = true;
            return (cell.Object, new ConsumableInfo(picture, amount));
        }
    }

    protected override void OnEnabled() => Refresh();

    /// <summary>Shows how many of each consumable the player has.</summary>
    public void Refresh() => Show(kind => AccountShop.GetConsumable((ConsumableType)kind));

    public void RefreshForSpecialOffer(int[] consumablesInOffer) =>
        Show(kind => consumablesInOffer[kind]);

    void Show(Func<int, int> amountOf)
    {
        bool hasAny = Enumerable.Range(0, cells.Length).Any(kind => amountOf(kind) > 0);
        if (Get<Box>() is { } ground)
            ground.Enabled = hasAny;
        (heading.Content, heading.Object.Active) = (
            Labels.T("SuppliesAboard"),
            hasAny && HasHeading
        );
        for (int kind = 0; kind < cells.Length; kind++)
        {
            int amount = amountOf(kind);
            cells[kind].Cell.Active = amount > 0;
            if (amount > 0)
                cells[kind].Info.Refresh((ConsumableType)kind, amount);
        }
    }
}
