using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Handles all buying and selling. If the price is in points, it is paid in the same save that adds the goods. Otherwise the
/// order is saved first, then charged by the account service, and removed in the save that adds the goods; after a crash, the
/// next start finishes it.
/// </summary>
public static class Purchase
{
    public enum Answer
    {
        Bought,
        TooExpensive,
        NotLoggedIn,

        /// <summary>
        /// The store reported this purchase before, and its goods were handed over then, so nothing is handed over now.
        /// </summary>
        Repeated,

        /// <summary>The purchase failed, or its result isn't known yet; the next start of the game will find out.</summary>
        Failed,
    }

    static NativeManager Saves => NativeManager.Instance;

    /// <summary>
    /// Buys the goods of an order. If the price is in points, the answer comes at once; otherwise the account service answers
    /// in a later frame.
    /// </summary>
    public static void Buy(Order order, Action<Answer> answer)
    {
        // Reading Build makes the order remember the selected vehicle, because the player may select another one before the
        // purchase is finished.
        _ = order.Build;
        MoneyManager wallet = MoneyManager.Instance!;
        if (wallet.score < order.Points || wallet.Balance(order.Currency) < order.Price)
        {
            answer(Answer.TooExpensive);
            return;
        }
        if (order.Currency == Currency.Points)
        {
            HandOver(order);
            answer(Answer.Bought);
            return;
        }
        if (!BackendLogin.Instance.LoggedIn)
        {
            answer(Answer.NotLoggedIn);
            return;
        }
        Saves.StartRoutine(Charge(order, answer));
    }

    /// <summary>Hands over goods that were paid for in the store for real money, once for each receipt.</summary>
    public static void Redeem(Order order, Action<Answer> answer) =>
        BackendLogin.Instance.Shop.AskWhetherPaid(
            order.Number,
            known =>
            {
                if (known == false)
                    Saves.StartRoutine(Charge(order, answer));
                else if (known == null || Saves.openOrders.Any(o => o.Number == order.Number))
                    answer(Answer.Failed);
                else
                    answer(Answer.Repeated);
            }
        );

    static IEnumerator Charge(Order order, Action<Answer> answer)
    {
        // Waits until saving is possible. It isn't in the first second after the save was loaded.
        while (!Saves.IsReady)
            yield return null;
        Saves.Open(order);
        if (!Saves.SaveNow())
        {
            Close(order, false, answer);
            yield break;
        }
        BackendLogin.Instance.Shop.Pay(
            order,
            paid =>
            {
                if (paid is { } known)
                    Close(order, known, answer);
                else
                    Ask(order, answer);
            }
        );
    }

    /// <summary>Sells a vehicle: removes it from the garage and adds its price to the player's points.</summary>
    public static void Sell(VehiclePreset build, int price) =>
        NativeManager.SaveTogether(() =>
        {
            if (GarageManager.Instance.garageData.Remove(build))
                MoneyManager.Instance!.SubtractMoney(-price, "Vehicle", build.vehicleName);
        });

    /// <summary>
    /// Finishes orders that were still open when the game was closed: hands over those that were paid, and deletes the
    /// others, which the player saw fail. Without an account they all stay open.
    /// </summary>
    internal static IEnumerator FinishOpen()
    {
        int asked = 0;
        foreach (Order order in Saves.openOrders.ToArray())
        {
            // Looks up the vehicle now, because the order stores only its index in the garage, which may change later.
            _ = order.Build;
            if (!BackendLogin.Instance.LoggedIn)
                continue;
            asked++;
            Ask(order, _ => asked--);
        }
        while (asked > 0)
            yield return null;
    }

    static void Ask(Order order, Action<Answer> answer) =>
        BackendLogin.Instance.Shop.AskWhetherPaid(
            order.Number,
            paid =>
            {
                if (paid is { } known)
                    Close(order, known, answer);
                else
                    answer(Answer.Failed);
            }
        );

    static void Close(Order order, bool isPaid, Action<Answer> answer)
    {
        if (isPaid)
            HandOver(order);
        else
            NativeManager.SaveTogether(() => Saves.Close(order));
        answer(isPaid ? Answer.Bought : Answer.Failed);
    }

    /// <summary>True from the player's first purchase for real money until he next spends something.</summary>
    static bool trackFirstPremiumPurchase;

    /// <summary>Records in the analytics what the player buys first after his first purchase for real money.</summary>
    static void TrackSpending(Order order)
    {
        const string done = "firstPurchaseDone";
        if (order.Goods is Goods.StorePack or Goods.StoreVehicle)
        {
            if (Preferences.Has(done))
                return;
            Preferences.SetInt(done, 1);
            trackFirstPremiumPurchase = true;
        }
        else if (trackFirstPremiumPurchase)
        {
            trackFirstPremiumPurchase = false;
            Analytics.DesignEvent(
                $"FirstPremiumPurchase:{order.Goods.GetType().Name}:{order.Report.Id}"
            );
        }
    }

    static void HandOver(Order order) =>
        NativeManager.SaveTogether(() =>
        {
            TrackSpending(order);
            order.Goods.HandOver(order.Build, order.Worth);
            if (
                order.Currency == Currency.Points && order.Goods is not Goods.StorePack
                || order.Goods is Goods.Level or Goods.Part or Goods.Wheels or Goods.Paint
            )
                BackendLogin.Instance.PlayerFigures.IncrementPlayerStat("MD");
            Saves.Close(order);
            if (order.Points > 0)
                MoneyManager.Instance!.SubtractMoney(
                    order.Points,
                    order.Report.Type,
                    order.Report.Id
                );
        });
}
