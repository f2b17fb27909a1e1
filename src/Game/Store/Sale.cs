using System.Globalization;

namespace Vostrane.Game;

/// <summary>
/// A sale: until a certain time, prices are lowered or amounts of goods are raised by a percentage. It is stored in the
/// preferences, so it survives a restart.
/// </summary>
/// <param name="startKey">Preference key of the start time.</param>
/// <param name="endKey">Preference key of the end time.</param>
/// <param name="percentKey">Preference key of the percentage.</param>
public sealed class Sale(string startKey, string endKey, string percentKey)
{
    /// <summary>The format in which dates are stored.</summary>
    const string Sortable = "s";

    int percent;
    DateTime end;

    /// <summary>Current time for sales. For tests, the option --date can set another day, which then starts at noon.</summary>
    internal static DateTime Now =>
        ServiceClock.ForcedDate is { } day
            ? day.Date.AddHours(12).AddSeconds(Clock.RealTime)
            : DateTime.Now;

    /// <summary>The sale's discount or bonus in percent; 0 while there is no sale.</summary>
    public int Percent => Now < end ? percent : 0;

    /// <summary>Returns a price with the sale's discount; halves are rounded to the even number.</summary>
    public int Lower(int price) => Maths.Round((1 - Percent * 0.01f) * price);

    /// <summary>Returns an amount of goods increased by the sale's bonus.</summary>
    public int Raise(int amount) => Maths.Round((1 + Percent * 0.01f) * amount);

    public void Begin(int discountPercentage, DateTime start, DateTime endTime)
    {
        if ((percent, end) == (discountPercentage, endTime))
            return;
        (percent, end) = (discountPercentage, endTime);
        Preferences.SetText(startKey, start.ToString(Sortable, CultureInfo.InvariantCulture));
        Preferences.SetText(endKey, endTime.ToString(Sortable, CultureInfo.InvariantCulture));
        Preferences.SetInt(percentKey, discountPercentage);
        Preferences.Save();
    }

    /// <summary>
    /// Continues a sale that was stored before the game was last closed. A sale that is over or can't be read is deleted.
    /// </summary>
    public void Load()
    {
        if (!Preferences.Has(endKey))
            return;
        bool isKnown =
            TryRead(startKey, out DateTime start) & TryRead(endKey, out end)
            && start <= Now
            && Now < end;
        percent = isKnown ? Preferences.GetInt(percentKey) : 0;
        if (!isKnown)
            End();

        static bool TryRead(string key, out DateTime time) =>
            DateTime.TryParseExact(
                Preferences.GetText(key),
                Sortable,
                CultureInfo.InvariantCulture,
                DateTimeStyles.None,
                out time
            );
    }

    public void End()
    {
        (percent, end) = (0, default);
        foreach (string key in (string[])[startKey, endKey, percentKey])
            Preferences.Delete(key);
        Preferences.Save();
    }
}
