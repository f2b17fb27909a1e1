using System.Globalization;

namespace Vostrane.Game;

/// <summary>Starts sales at weekends and gives gifts on certain days. The account service sends the plan for them.</summary>
public sealed class ShopCalendar : Component
{
    static Banner Shop => Banner.Instance;

    /// <summary>
    /// The largest discount in percent. A used truck sells for 70 % of what was paid, so even then buying to resell brings no
    /// profit.
    /// </summary>
    const int Deepest = 30;

    const string LastGift = "lastGiftDay";

    /// <summary>Missions that a player must have finished before he gets gifts.</summary>
    const int FirstMissions = 5;

    /// <summary>
    /// Missions after which there are sales for a player, which takes him an evening or two. Earlier he doesn't know the usual
    /// prices, and with his first points he would buy a truck that should be an aim for hours.
    /// </summary>
    const int MissionsBeforeSales = 40;

    static int MissionsDone => NativeManager.playerData3.Progress.missionsCompleted;

    /// <summary>
    /// Planned sales, each with the goods and the discount in percent, such as "vehicles 20". Every weekend the next one in
    /// the list takes place.
    /// </summary>
    string[] weekends = [];

    /// <summary>
    /// Planned bonuses on points bought for real money, each with its percentage, such as "points 20". Every weekend the next
    /// one in the list is given.
    /// </summary>
    string[] storeWeekends = [];

    /// <summary>
    /// The gifts that players get in the course of a year. Each entry is a month and day, and the gift, such as "12-24
    /// vehicle".
    /// </summary>
    string[] gifts = [];

    protected override void OnCreated()
    {
        TitleData.TitleDataTold += ReadTitleData;
        Season.TimeTold += Refresh;
    }

    protected override void OnDestroyed()
    {
        TitleData.TitleDataTold -= ReadTitleData;
        Season.TimeTold -= Refresh;
    }

    void ReadTitleData(IReadOnlyDictionary<string, string> titleData)
    {
        weekends = List("weekendSales");
        storeWeekends = List("storeSales");
        gifts = List("gifts");
        Refresh();

        string[] List(string key) =>
            titleData.TryGetValue(key, out string? text)
                ? text.Split(
                    ',',
                    StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries
                )
                : [];
    }

    /// <summary>Starts the sales and gifts that begin today.</summary>
    void Refresh()
    {
        DateTime today = Sale.Now.Date;
        if (
            today.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday
            && MissionsDone >= MissionsBeforeSales
        )
        {
            DateTime saturday = today.DayOfWeek == DayOfWeek.Saturday ? today : today.AddDays(-1);
            BeginSale(weekends, saturday);
            if (StoreService.Current != null)
                BeginSale(storeWeekends, saturday);
        }
        string date = today.ToString("MM-dd", CultureInfo.InvariantCulture);
        foreach (string gift in gifts)
            if (gift.Split(' ') is [var day, var what] && day == date)
                Give(what, today);
    }

    void BeginSale(string[] plans, DateTime saturday)
    {
        if (plans.Length == 0)
            return;
        string plan = plans[(saturday - DateTime.UnixEpoch).Days / 7 % plans.Length];
        Sale? sale = plan.Split(' ') is [var what, _]
            ? what switch
            {
                "vehicles" => Shop.VehicleSale,
                "upgrades" => Shop.UpgradeSale,
                "points" => Shop.StoreSale,
                _ => null,
            }
            : null;
        if (
            sale != null
            && int.TryParse(
                plan.Split(' ')[1],
                NumberStyles.None,
                CultureInfo.InvariantCulture,
                out int percent
            )
        )
            sale.Begin(Math.Min(percent, Deepest), saturday, saturday.AddDays(2));
        else
            Log.Warning($"Title data: \"{plan}\" is no sale, such as \"vehicles 20\"");
    }

    /// <summary>
    /// Gives the player today's gift, once: his next truck is free if <c>what</c> is "vehicle", or else his next upgrade.
    /// </summary>
    void Give(string what, DateTime today)
    {
        string day = today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        // Newcomers get no gifts until their lessons are over and they have driven a little: a present for nothing, from
        // somebody whom they don't know yet, would look like a lure.
        bool isNew =
            GarageManager.Instance.garageData.ownedVehicles is not { Count: > 0 }
            || MissionsDone < FirstMissions;
        if (isNew || Session.Current.ftueActive || Preferences.GetText(LastGift) == day)
            return;
        Preferences.SetText(LastGift, day);
        if (what == "vehicle")
            Shop.SetFreeCarMode(true);
        else
            Shop.SetFreeUpgradeMode(true);
        // A gift often comes while the workshop is open, whose list still shows prices.
        Notices.Current?.Refresh();
        // In the workshop a player may have used it before he is told.
        if (what == "vehicle")
            Notices.Current?.TellLater("GiftVehicle", static () => Shop.freeCarMode);
        else
            Notices.Current?.TellLater("GiftUpgrade", static () => Shop.freeUpgradeMode);
    }
}
