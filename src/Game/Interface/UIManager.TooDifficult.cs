/*
 * PrepareTooDifficultModal stands between choosing a mission and loading its level. It compares
 * the upgrade levels of the selected car with the mission's level and calls levelLoader at once if
 * they suffice. Otherwise it fills the TooDifficultScreen, whose buttons either start the level
 * anyway or lead to an upgrade. BuildTooDifficult must have run before, since the screen is used
 * without a null check.
 */
namespace Vostrane.Game;

/// <summary>Compares the vehicle with what a mission asks for, before its level is loaded.</summary>
public partial class UIManager
{
    TooDifficultScreen? tooDifficult;

    internal void BuildTooDifficult(GameObject root) => tooDifficult = new(root, this);

    /// <summary>Loads the mission's level, or first says what the vehicle lacks for it: all of it, or the one thing that counts most.</summary>
    public void PrepareTooDifficultModal(
        bool raceSelected,
        bool derbySelected,
        bool crawlSelected,
        int missionEngineLevel,
        Action levelLoader
    )
    {
        // Without a car or its upgrader there is nothing to compare, so the level just loads.
        if (
            startGame.Living()?.selectedCar is not { } car
            || car == null
            || car.Get<CarUpgrader>() is not { } has
        )
        {
            levelLoader();
            return;
        }
        int needed = missionEngineLevel;
        // Suspension is let off one level. For needed 4, engine 3, suspension 2 and wheels 3 are
        // all too low, but suspension 3 makes this false. The winch doesn't count here.
        bool allTooLow =
            has.EngUpgradeLevel < needed
            && has.SuspUpgradeLevel < needed - 1
            && has.WhlUpgradeLevel < needed;
        // A crawl hangs on the winch, everything else on the engine.
        int decisive = crawlSelected ? WinchUpgrade : EngineUpgrade;
        float decisiveLevel = crawlSelected ? has.winchLevel : has.EngUpgradeLevel;
        // A sufficient winch doesn't spare a crawler the warning if engine, suspension and wheels
        // are all too low.
        if (!allTooLow && decisiveLevel >= needed)
        {
            levelLoader();
            return;
        }
        // If several kinds are set, derby goes before race and race before crawl.
        Analytics.DesignEvent(
            "TooDifficult:"
                + (
                    derbySelected ? "Derby"
                    : raceSelected ? "Race"
                    : crawlSelected ? "Crawl"
                    : "Mission"
                )
        );
        Analytics.DesignEvent(
            "TooDifficult:"
                + (
                    allTooLow ? "AllTooLow"
                    : crawlSelected ? "WinchTooLow"
                    : "EngineTooLow"
                )
        );
        Prepare(MenusEnum.CarModMenu);
        PrepareCarModMenu();
        ShowModalEnum(ModalsEnum.TooDifficultModal);
        inTooDifficultModal = true;
        TooDifficultScreen shown = tooDifficult!;
        shown.Main.Content = TextManager.GetText(
            derbySelected ? "tooDifficultDerby"
            : raceSelected ? "tooDifficultRace"
            : "tooDifficultMission"
        );
        // In a crawl the engine may be two levels lower: 5 asks for 3, while 1 is raised to 2 and
        // asks for 0.
        Compare(
            EngineUpgrade,
            has.EngUpgradeLevel,
            crawlSelected ? Math.Clamp(needed, 2, 7) - 2 : needed
        );
        // Outside a crawl, one level lower within 0 to 5: needed 4 asks for 3, 0 for 0, and 7 for
        // 5.
        Compare(
            SuspensionUpgrade,
            has.SuspUpgradeLevel,
            crawlSelected ? needed : Math.Clamp(needed - 1, 0, 5)
        );
        Compare(WheelUpgrade, has.WhlUpgradeLevel, needed);
        // Outside a crawl 0 is wanted, which no winch level from 0 up falls short of, so the row
        // stays hidden.
        Compare(WinchUpgrade, has.winchLevel, crawlSelected ? needed : 0);
        shown.Start.OnClick = () =>
        {
            HideModalEnum(ModalsEnum.TooDifficultModal);
            levelLoader();
        };
        UpgradeButton missing = upgradeButtons[decisive];
        shown.Upgrade.Label = allTooLow
            ? TextManager.GetText("ToWorkshop")
            : Points(missing.pointPrice);
        // With all too low the button leads to the workshop. Otherwise it opens the purchase of
        // the decisive upgrade, and this window closes first only if the points suffice.
        shown.Upgrade.OnClick = () =>
        {
            if (allTooLow)
            {
                HideModalEnum(ModalsEnum.TooDifficultModal);
                ShowMenuEnum(MenusEnum.CarModMenu);
                if (Yard is { } yard)
                    yard.PutVehicleInGarage(yard.garageIndex);
                ShowHideBGPanel(true);
                return;
            }
            if (MoneyManager.Instance is { } wallet && wallet.score >= missing.pointPrice)
                HideModalEnum(ModalsEnum.TooDifficultModal);
            AttemptBuyUpgrade(decisive);
        };

        // Writes the text in any case, but shows the row just if the level falls short and either
        // all are too low or this is the decisive upgrade. Invariant formatting keeps the decimal
        // point of a fractional level the same in all languages.
        void Compare(int upgrade, float level, int wanted)
        {
            Text text = shown.Levels[upgrade];
            text.Content = System.FormattableString.Invariant($"LVL{level}/LVL{wanted}");
            text.Object.Parent!.Active = level < wanted && (allTooLow || upgrade == decisive);
        }
    }
}
