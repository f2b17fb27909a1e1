using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Shows store offers on some visits to the menu, and twice a request to rate the game. Does nothing if the game has no
/// store.
/// </summary>
public sealed class StorePrompts(UIManager ui)
{
    const string Visits = "menuCountForStarter";
    const string NextKind = "adModalType";

    /// <summary>
    /// Number of visits to the main menu after which the kinds of store offer repeat: starter packs have one turn, today's
    /// offers the others. Visits without an offer count, too.
    /// </summary>
    const int Kinds = 3;

    /// <summary>
    /// Counts visits to the main menu. Shows a store offer on the 13th, 21st, 31st and every tenth after that, and twice a
    /// request to rate the game.
    /// </summary>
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
