using System.Globalization;

namespace Vostrane.Game;

/// <summary>Sales at weekends and gifts on certain days, as the account's title data plan them.</summary>
public sealed class ShopCalendar(Banner shop)
{
    /// <summary>The deepest sale. A used truck brings 70 % of what was paid, so even then nothing is bought to be sold.</summary>
    const int Deepest = 30;

    const string LastGift = "lastGiftDay";

    /// <summary>What is cheaper on one weekend after the other, and by how many percent.</summary>
    string[] weekends = [];

    /// <summary>What the player is given on which day of the year.</summary>
    string[] gifts = [];

    public void ReadTitleData(IReadOnlyDictionary<string, string> titleData)
    {
        weekends = List("weekendSales");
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

    /// <summary>Begins what begins today.</summary>
    public void Refresh()
    {
        DateTime today = Sale.Now.Date;
        if (weekends.Length > 0 && today.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday)
            BeginSale(today.DayOfWeek == DayOfWeek.Saturday ? today : today.AddDays(-1));
        string date = today.ToString("MM-dd", CultureInfo.InvariantCulture);
        foreach (string gift in gifts)
            if (gift.Split(' ') is [var day, var what] && day == date)
                Give(what, today);
    }

    void BeginSale(DateTime saturday)
    {
        int week = (saturday - DateTime.UnixEpoch).Days / 7;
        string plan = weekends[week % weekends.Length];
        if (
            plan.Split(' ') is [var what, var number]
            && int.TryParse(
                number,
                NumberStyles.None,
                CultureInfo.InvariantCulture,
                out int percent
            )
            && what is "vehicles" or "upgrades"
        )
            (what == "vehicles" ? shop.VehicleSale : shop.UpgradeSale).Begin(
                Math.Min(percent, Deepest),
                saturday,
                saturday.AddDays(2)
            );
        else
            Log.Warning(
                $"weekendSales: \"{plan}\" is neither vehicles nor upgrades and a percentage"
            );
    }

    /// <summary>Lets the next truck or upgrade cost nothing, once a day.</summary>
    void Give(string what, DateTime today)
    {
        string day = today.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        if (Session.Current.ftueActive || Preferences.GetText(LastGift) == day)
            return;
        Preferences.SetText(LastGift, day);
        if (what == "vehicle")
            shop.SetFreeCarMode(true);
        else
            shop.SetFreeUpgradeMode(true);
        Notices.Current?.TellLater(what == "vehicle" ? "GiftVehicle" : "GiftUpgrade");
    }
}
