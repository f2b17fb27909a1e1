using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Compares the vehicle with what a mission asks for, before its level is loaded.</summary>
public sealed partial class Workshop
{
    TooDifficultScreen? tooDifficult;

    internal void BuildTooDifficult(GameObject root) => tooDifficult = new(root, ui);

    /// <summary>Loads the mission's level, or first says what the vehicle lacks for it: all of it, or the one thing that counts most.</summary>
    public void PrepareTooDifficultModal(
        bool raceSelected,
        bool derbySelected,
        bool crawlSelected,
        int missionEngineLevel,
        Action levelLoader
    )
    {
        if (
            PlayerVehicle.Object is not { } car
            || car == null
            || car.Get<CarUpgrader>() is not { } has
        )
        {
            levelLoader();
            return;
        }
        int needed = missionEngineLevel;
        bool allTooLow =
            has.EngUpgradeLevel < needed
            && has.SuspUpgradeLevel < needed - 1
            && has.WhlUpgradeLevel < needed;
        int decisive = crawlSelected ? WinchUpgrade : EngineUpgrade;
        float decisiveLevel = crawlSelected ? has.winchLevel : has.EngUpgradeLevel;
        if (!allTooLow && decisiveLevel >= needed)
        {
            levelLoader();
            return;
        }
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
        ui.Prepare(MenusEnum.CarModMenu);
        PrepareCarModMenu();
        ui.ShowModalEnum(ModalsEnum.TooDifficultModal);
        ui.inTooDifficultModal = true;
        TooDifficultScreen shown = tooDifficult!;
        shown.Main.Content = TextManager.GetText(
            derbySelected ? "tooDifficultDerby"
            : raceSelected ? "tooDifficultRace"
            : "tooDifficultMission"
        );
        Compare(
            EngineUpgrade,
            has.EngUpgradeLevel,
            crawlSelected ? Math.Clamp(needed, 2, 7) - 2 : needed
        );
        Compare(
            SuspensionUpgrade,
            has.SuspUpgradeLevel,
            crawlSelected ? needed : Math.Clamp(needed - 1, 0, 5)
        );
        Compare(WheelUpgrade, has.WhlUpgradeLevel, needed);
        Compare(WinchUpgrade, has.winchLevel, crawlSelected ? needed : 0);
        shown.Start.OnClick = () =>
        {
            ui.HideModalEnum(ModalsEnum.TooDifficultModal);
            levelLoader();
        };
        UpgradeButton missing = upgradeButtons[decisive];
        shown.Upgrade.Label = allTooLow
            ? TextManager.GetText("ToWorkshop")
            : Amounts.Points(missing.pointPrice);
        shown.Upgrade.OnClick = () =>
        {
            if (allTooLow)
            {
                ui.HideModalEnum(ModalsEnum.TooDifficultModal);
                ui.ShowMenuEnum(MenusEnum.CarModMenu);
                if (ui.Yard is { } yard)
                    yard.PutVehicleInGarage(yard.garageIndex);
                ui.ShowHideBGPanel(true);
                return;
            }
            if (MoneyManager.Instance is { } wallet && wallet.score >= missing.pointPrice)
                ui.HideModalEnum(ModalsEnum.TooDifficultModal);
            AttemptBuyUpgrade(decisive);
        };

        void Compare(int upgrade, float level, int wanted)
        {
            Text text = shown.Levels[upgrade];
            text.Content = System.FormattableString.Invariant($"LVL{level}/LVL{wanted}");
            text.Object.Parent!.Active = level < wanted && (allTooLow || upgrade == decisive);
        }
    }
}
