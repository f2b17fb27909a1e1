using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// The one way to buy and to sell. Points and goods change in one save. The account has a store of its own, so there the
/// order is saved first, then charged under its number, and its goods come into the same save that forgets it; what a
/// stopped game leaves open is finished by the next.
/// </summary>
public static class Purchase
{
    public enum Answer
    {
        Bought,
        TooExpensive,
        NotLoggedIn,

        /// <summary>The same receipt came before, and its goods were handed over then.</summary>
        Repeated,

        /// <summary>The purchase failed, or its result isn't known yet and the next start finds out.</summary>
        Failed,
    }

    static NativeManager Saves => NativeManager.Instance;

    /// <summary>Points are paid at once; the account answers in a later frame.</summary>
    public static void Buy(Order order, Action<Answer> answer)
    {
        // Read the vehicle now: the goods are for it, whichever is selected later.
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

    /// <summary>Hands over what a store outside the game was paid for, once for each receipt.</summary>
    public static void Redeem(Order order, Action<Answer> answer) =>
        BackendLogin.Instance.Shop.AskWhetherPaid(
            order.Number,
            known =>
            {
                if (known == false)
                    Saves.StartRoutine(Charge(order, answer));
                else if (known == null || Saves.openOrders.Exists(o => o.Number == order.Number))
                    answer(Answer.Failed);
                else
                    answer(Answer.Repeated);
            }
        );

    static IEnumerator Charge(Order order, Action<Answer> answer)
    {
        // Waits for the save system, which saves nothing in the first second after loading.
        while (!Saves.IsReady)
            yield return null;
        Saves.openOrders.Add(order);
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

    /// <summary>Takes a vehicle out of the garage for points.</summary>
    public static void Sell(VehiclePreset build, int price) =>
        NativeManager.SaveTogether(() =>
        {
            if (GarageManager.Instance.garageData.ownedVehicles!.Remove(build))
                MoneyManager.Instance!.SubtractMoney(-price, "Vehicle", build.vehicleName);
        });

    /// <summary>
    /// Hands over what the last run had paid for, and forgets what it hadn't: the player saw that nothing came of it.
    /// Without an account all stays open.
    /// </summary>
    internal static IEnumerator FinishOpen()
    {
        int asked = 0;
        foreach (Order order in Saves.openOrders.ToArray())
        {
            // Looks up the order's vehicle now, because the garage may change its order later.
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
            NativeManager.SaveTogether(() => Saves.openOrders.Remove(order));
        answer(isPaid ? Answer.Bought : Answer.Failed);
    }

    /// <summary>The player has bought something in the store for the first time, and not spent anything since.</summary>
    static bool trackFirstPremiumPurchase;

    /// <summary>Notes on what the first money from the store is spent.</summary>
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
            Saves.openOrders.Remove(order);
            if (order.Points > 0)
                MoneyManager.Instance!.SubtractMoney(
                    order.Points,
                    order.Report.Type,
                    order.Report.Id
                );
        });
}
