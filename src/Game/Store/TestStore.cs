using System.Collections;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// An imitation of a store, for tests; nobody pays anything. It can be slow, refuse a purchase, deliver it twice or only
/// after a restart, or be closed, as real stores sometimes are. It offers the items of the account's catalogue that have a
/// price in real money.
/// </summary>
public sealed class TestStore : Component, IStore
{
    /// <summary>Names of the behaviours that the test store can imitate. The option --store chooses one of them.</summary>
    public static readonly string[] Manners =
    [
        "test",
        "slow",
        "refusing",
        "twice",
        "late",
        "closed",
    ];

    /// <summary>Preference key of the paid purchases that aren't confirmed yet: a number and a product on each line.</summary>
    const string OpenPurchases = "testStoreOpen";

    /// <summary>The imitated behaviour, one of <see cref="Manners"/>.</summary>
    public string Manner { get; set; } = Manners[0];

    IStoreListener listener = null!;

    float AnswerTime => Manner == "slow" ? 6 : 1;

    public void Open(IStoreListener listener, IReadOnlyList<CatalogItem> offered)
    {
        this.listener = listener;
        StartRoutine(AnswerOpening(offered));
    }

    IEnumerator AnswerOpening(IReadOnlyList<CatalogItem> offered)
    {
        yield return Wait.RealSeconds(AnswerTime);
        if (Manner == "closed")
        {
            listener.OnInitializeFailed("PurchasingUnavailable");
            yield break;
        }
        listener.OnInitialized([
            .. offered.Select(static item => new StoreProduct(
                item.Id,
                item.Prices["RM"] / 100m,
                "USD"
            )),
        ]);
        foreach (string line in ReadOpen())
            if (line.Split(' ', 2) is [var id, var product])
                listener.ProcessPurchase(new(id, product, "paid"));
    }

    static string[] ReadOpen() =>
        Preferences.GetText(OpenPurchases).Split('\n', StringSplitOptions.RemoveEmptyEntries);

    static void WriteOpen(IEnumerable<string> lines)
    {
        Preferences.SetText(OpenPurchases, string.Join('\n', lines));
        Preferences.Save();
    }

    public void Buy(string productId) => StartRoutine(Sell(productId));

    IEnumerator Sell(string productId)
    {
        yield return Wait.RealSeconds(AnswerTime);
        if (Manner == "refusing")
        {
            listener.OnPurchaseFailed(productId, "PaymentDeclined");
            yield break;
        }
        StoreTransaction sold = new(Guid.NewGuid().ToString("N"), productId, "paid");
        WriteOpen([.. ReadOpen(), $"{sold.Id} {productId}"]);
        if (Manner == "late")
        {
            listener.OnPurchaseFailed(productId, "Unknown");
            yield break;
        }
        listener.ProcessPurchase(sold);
        if (Manner == "twice")
            listener.ProcessPurchase(sold);
    }

    public void Complete(StoreTransaction transaction) =>
        WriteOpen(
            ReadOpen().Where(line => !line.StartsWith(transaction.Id, StringComparison.Ordinal))
        );
}
