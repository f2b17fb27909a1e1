using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>A row that shows how many there are of each kind of thing to use up; those without any are left out.</summary>
public sealed class ItemAmountShower : Component
{
    /// <summary>Shows what its owner tells it, not what the player has.</summary>
    public bool isForCrate;

    ConsumableInfo[] ItemParents = [];

    /// <summary>A cell for each kind, side by side or one below the other.</summary>
    public static ItemAmountShower Add(GameObject parent, bool upright = false)
    {
        GameObject row = upright ? parent.AddColumn("Items").Object : parent.AddRow("Items").Object;
        foreach (ConsumableType kind in Enum.GetValues<ConsumableType>())
        {
            Row cell = row.AddRow($"{kind}");
            cell.Gap = 6;
            ConsumableInfo info = cell.Object.Add<ConsumableInfo>();
            info.itemImage = cell.Object.AddPicture(PictureOf(kind));
            info.itemAmountText = cell.Object.AddText("", TextStyle.Strong);
            info.itemAmountText.StandsOut = true;
        }
        return row.Add<ItemAmountShower>();
    }

    void Init()
    {
        if (ItemParents.Length == 0)
            ItemParents = [.. Object.GetAllInChildren<ConsumableInfo>(true)];
    }

    protected override void OnEnabled()
    {
        Init();
        if (!isForCrate)
            Refresh();
    }

    /// <summary>Shows what the player has.</summary>
    public void Refresh() => Show(kind => BackendLogin.GetConsumable((ConsumableType)kind));

    /// <summary>Shows items by the names that the account gives them; a name that is no kind is left out.</summary>
    public void RefreshForCrate(string[] items, int[] amounts)
    {
        int[] held = new int[packageNames.Length];
        foreach ((string name, int amount) in items.Zip(amounts))
            if (GetConsumableId(name) is >= 0 and int kind && amount > 0)
                held[kind] = amount;
        RefreshForSpecialOffer(held);
    }

    public void RefreshForSpecialOffer(int[] consumablesInOffer) =>
        Show(kind => consumablesInOffer[kind]);

    void Show(Func<int, int> amountOf)
    {
        Init();
        for (int kind = 0; kind < ItemParents.Length; kind++)
        {
            int amount = amountOf(kind);
            ItemParents[kind].Object.Active = amount > 0;
            if (amount > 0)
                ItemParents[kind].Refresh((ConsumableType)kind, amount);
        }
    }
}
