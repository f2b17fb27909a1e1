using System.Globalization;

namespace Vostrane.Game;

/// <summary>A percentage that counts until its last moment. The preferences keep it, so that it outlives the game.</summary>
/// <param name="startKey">The preference that holds the first moment.</param>
/// <param name="endKey">The preference that holds the last moment.</param>
/// <param name="percentKey">The preference that holds the percentage.</param>
public sealed class Sale(string startKey, string endKey, string percentKey)
{
    /// <summary>The format in which dates are stored.</summary>
    const string Sortable = "s";

    int percent;
    DateTime end;

    /// <summary>The time by which sales go: noon of the day that was asked for with --date, or else the clock's.</summary>
    internal static DateTime Now =>
        ServiceClock.ForcedDate is { } day
            ? day.Date.AddHours(12).AddSeconds(Clock.RealTime)
            : DateTime.Now;

    /// <summary>The percentage that counts now, 0 without a sale.</summary>
    public int Percent => Now < end ? percent : 0;

    /// <summary>The time that is left.</summary>
    public TimeSpan Left => Percent == 0 ? TimeSpan.Zero : end - Now;

    /// <summary>A price as it is now; halves go to the even number.</summary>
    public int Lower(int price) => Maths.Round((1 - Percent * 0.01f) * price);

    /// <summary>An amount that is sold, with what the sale adds.</summary>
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

    /// <summary>Goes on with the sale of the last run. One that is over is forgotten, and one that can't be read too.</summary>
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
