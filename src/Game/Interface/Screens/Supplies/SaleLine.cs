using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Adds a line about a sale: the discount, and the time left. The line is hidden when there is no sale.</summary>
static class SaleLine
{
    /// <summary>Adds a line that says what is on sale, at what discount, and for how long.</summary>
    /// <param name="parent">The list or panel that the line is added to.</param>
    /// <param name="sale">The sale; the line is hidden when it ends.</param>
    /// <param name="id">Id of the text that names the goods on sale, with a placeholder for the percentage.</param>
    public static void AddSale(this GameObject parent, Sale sale, string id)
    {
        GameObject line = parent.AddRow(id).Object;
        Text words = line.AddBadge(" ");
        DailyCountdown clock = words.Object.Add<DailyCountdown>();
        (clock.Text, clock.Left) = (words, () => sale.Left);
        parent.Add<WhenShown>().Act = () =>
        {
            clock.Before = T(id, sale.Percent) + "  ";
            line.Active = sale.Percent > 0;
        };
    }

    /// <summary>Adds a line that says how long today's offers in the store are still valid.</summary>
    public static GameObject AddOfferClock(this GameObject parent)
    {
        GameObject line = parent.AddRow("OffersChange").Object;
        Text words = line.AddBadge(" ");
        DailyCountdown clock = words.Object.Add<DailyCountdown>();
        (clock.Text, clock.Left) = (words, static () => TodaysOffers.Left);
        clock.Before = T("OffersChange") + "  ";
        return line;
    }

    /// <summary>Adds a badge with the discount to a menu button that leads to goods on sale.</summary>
    public static void MarkSale(this Button item, Sale sale)
    {
        Text percent = item.Object.AddBadge(" ");
        GameObject badge = percent.Object.Parent!;
        RectArea area = badge.Get<RectArea>()!;
        area.IgnoreLayout = true;
        area.Pin(1, 0.5f, right: -16);
        item.Object.Add<WhenShown>().Act = () =>
        {
            badge.Active = sale.Percent > 0;
            percent.Content = $"-{sale.Percent} %";
        };
    }
}
