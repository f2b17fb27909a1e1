using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Adds lines about sales and offers that end by themselves, without a clock that hurries the player.</summary>
static class SaleLine
{
    /// <summary>Adds a line that says what is cheaper this weekend. It is hidden when there is no sale.</summary>
    /// <param name="parent">The list or panel that the line is added to.</param>
    /// <param name="sale">The sale; the line is hidden when it ends.</param>
    /// <param name="id">Id of the text that names the goods on sale, with a placeholder for the percentage.</param>
    public static void AddSale(this GameObject parent, Sale sale, string id)
    {
        Text words = parent.AddParagraph("", Tone.Good);
        parent.Add<WhenShown>().Act = () =>
        {
            words.Content = T(id, sale.Percent);
            words.Object.Active = sale.Percent > 0;
        };
    }

    /// <summary>Adds a line that says when the store's offers change.</summary>
    public static GameObject AddOfferChange(this GameObject parent) =>
        parent.AddParagraph(T("OffersChange")).Object;
}
