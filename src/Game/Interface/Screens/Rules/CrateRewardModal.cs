using System.Collections;
using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Tells what was in a crate, or in an offer that was bought.</summary>
public sealed class CrateRewardModal : BaseComponent
{
    // A line for each currency.
    public GameObject PointsParent = null!;
    public GameObject GoldParent = null!;
    public GameObject PartsParent = null!;
    public Text ptsAmount = null!;
    public Text goldAmount = null!;
    public Text rpAmount = null!;
    public Text messageText = null!;

    /// <summary>Holds a line for each kind of thing.</summary>
    public GameObject Items = null!;

    /// <summary>Seconds that it is there.</summary>
    const float Reading = 7;

    internal Action? Leave { get; set; }

    protected override void OnEnabled() => StartRoutine(GoAfterReading());

    IEnumerator GoAfterReading()
    {
        yield return Wait.RealSeconds(Reading);
        Leave?.Invoke();
    }

    /// <summary>For a crate: names and amounts of things belong together.</summary>
    public void PrepRewardModal(
        Crate.Rarity rarity,
        int ptsReward,
        int goldReward,
        int rpReward,
        IReadOnlyList<string>? items,
        IReadOnlyList<int>? itemAmts
    )
    {
        if (!Enum.IsDefined(rarity))
            throw new ArgumentOutOfRangeException(nameof(rarity));
        PointsParent.Active = true;
        GoldParent.Active = rarity >= Crate.Rarity.Uncommon;
        PartsParent.Active = rarity >= Crate.Rarity.Rare;
        float factor = MoneyManager.Instance is { } wallet ? wallet.mult : 1;
        ptsAmount.Content =
            factor > 1.01f
                ? $"{Grouped(ptsReward)} x {factor.ToString("#.##", CultureInfo.InvariantCulture)} = {Grouped(Maths.Round(factor * ptsReward))}"
                : Grouped(ptsReward);
        goldAmount.Content = Twice(goldReward);
        rpAmount.Content = Twice(rpReward);
        ShowItems(items ?? [], itemAmts ?? []);
        messageText.Content = T("crateFound", T($"{rarity}"));
        messageText.Colour = Color.Lerp(Crate.ColourOf(rarity), Color.White, 0.25f);
        Log.Info($"showing modal for rarity: {rarity}");
    }

    /// <summary>For an offer: so many pieces of each kind of thing.</summary>
    public void PrepSpecialOfferRewardModal(int ptsReward, int goldReward, int[] consumablesInOffer)
    {
        PartsParent.Active = false;
        GoldParent.Active = goldReward != 0;
        PointsParent.Active = ptsReward != 0;
        ptsAmount.Content = Grouped(ptsReward);
        goldAmount.Content = Grouped(goldReward);
        ShowItems(PremiumConsumable.packageNames, consumablesInOffer);
        (messageText.Content, messageText.Colour) = (T("offerPurchased"), null);
    }

    static string Grouped(int amount) =>
        amount.ToString("### ###", CultureInfo.InvariantCulture).Trim();

    /// <summary>What the account counts twice.</summary>
    static string Twice(int amount) => $"{amount / 2} x 2 = {amount}";

    void ShowItems(IReadOnlyList<string> names, IReadOnlyList<int> amounts)
    {
        foreach (GameObject old in Items.Children.ToArray())
            GameObject.Destroy(old);
        for (int i = 0; names.Count == amounts.Count && i < names.Count; i++)
            if (amounts[i] > 0)
                Items.AddFact(T("Item" + names[i]), $"+{amounts[i]}");
    }
}
