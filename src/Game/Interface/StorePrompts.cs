using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Prompts on some visits to the menu, if there is a store: its packs or offers, and twice a request for a rating.</summary>
public sealed class StorePrompts(UIManager ui)
{
    const string Visits = "menuCountForStarter";
    const string NextKind = "adModalType";

    /// <summary>The prompts in turn: starter packs once, then offers twice.</summary>
    const int Kinds = 3;

    /// <summary>Counts a visit, and shows what is due: on the 13th, the 21st, the 31st, and so on.</summary>
    public void ProcessStarterModal()
    {
        int count = Preferences.GetInt(Visits);
        int kind = Preferences.GetInt(NextKind);
        if (count == 12 || count >= 18 && count % 10 == 0)
        {
            bool hasAll = StoreShelf.StarterPacks.All(static pack => StoreCard.IsOwned(pack.Id));
            ui.StartRoutine(
                ShowLater(
                    kind == 0 && !hasAll ? ModalsEnum.StarterPackModal : ModalsEnum.SpecialOffers
                )
            );
        }
        if (count is 16 or 30 && Links.Has("Store"))
            ui.ShowSmallYesNoModalWithGetText("considerRating", ui.Support.RateAndReview, null);
        Preferences.SetInt(Visits, count + 1);
        Preferences.SetInt(NextKind, (kind + 1) % Kinds);
        Preferences.Save();
    }

    IEnumerator ShowLater(ModalsEnum window)
    {
        yield return Wait.RealSeconds(2);
        while (StoreService.Current is { isStoreKitInitialized: false })
            yield return null;
        if (ui.currentMenu == (int)MenusEnum.MainMenu)
            ui.ShowModalEnum(window);
    }
}
