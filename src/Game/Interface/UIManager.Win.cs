using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Points and places as screens write them, and adverts that pay more points.</summary>
public partial class UIManager
{
    /// <summary>Points of the last finished mission, for the place or for getting there.</summary>
    public int lastMissionReward;

    /// <summary>Makes a menu, so that it can be filled in before it opens.</summary>
    internal void Prepare(MenusEnum menu)
    {
        if (!IsPresent(Menus[(int)menu]))
            SpawnMenu((int)menu);
    }

    internal static string Grouped(int amount) =>
        amount.ToString("### ##0", CultureInfo.InvariantCulture);

    /// <summary>Points with their sign.</summary>
    internal static string Points(int amount) => $"{Grouped(amount)} {CurrencySprites.points}";

    /// <summary>A place as it is said: 1st, 2nd, 11th.</summary>
    public static string AddOrdinal(int num)
    {
        if (num <= 0)
            return $"{num}";
        string suffix =
            num % 100 is 11 or 12 or 13 ? "th"
            : num % 10 == 3 ? "rd"
            : num % 10 == 2 ? "nd"
            : num % 10 == 1 ? "st"
            : "th";
        return num + T(suffix);
    }

    /// <summary>Whoever shows adverts says whether one is there to be watched.</summary>
    public void SpecialRewardButtonsSetActive(bool state) =>
        (Screen.Of(Menus[(int)MenusEnum.WinMenu]) as WinScreen)?.OfferMore(state);

    /// <summary>Shows an advert that pays a part of the last reward once more.</summary>
    public void ShowMultiplierRewardedVideo()
    {
        Banner adverts = Banner.Instance;
        adverts.videoReward = Math.Clamp(Maths.Round(0.25f * lastMissionReward), 1000, 25_000);
        adverts.specialReward = true;
        adverts.ShowVideo();
    }

    /// <summary>Shows an advert that pays a fixed number of points.</summary>
    public void ShowRewardedVideo()
    {
        Banner adverts = Banner.Instance;
        (adverts.videoReward, adverts.specialReward) = (Banner.UsualReward, false);
        adverts.ShowVideo();
    }
}
