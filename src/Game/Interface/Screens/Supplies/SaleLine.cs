using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Says by how much something is cheaper, and how long it still is. Without a sale there is no such line.</summary>
static class SaleLine
{
    /// <param name="parent">What it stands in.</param>
    /// <param name="sale">The sale; the line goes when it is over.</param>
    /// <param name="id">The text that names what is cheaper, with a gap for the percentage.</param>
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

    /// <summary>Says how long today's offers in the store stay.</summary>
    public static GameObject AddOfferClock(this GameObject parent)
    {
        GameObject line = parent.AddRow("OffersChange").Object;
        Text words = line.AddBadge(" ");
        DailyCountdown clock = words.Object.Add<DailyCountdown>();
        (clock.Text, clock.Left) = (words, static () => TodaysOffers.Left);
        clock.Before = T("OffersChange") + "  ";
        return line;
    }

    /// <summary>Marks a line of a menu that leads to where something is cheaper.</summary>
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
