using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The part of the workshop that checks, before a mission's level is loaded, whether the vehicle is good enough.</summary>
public sealed partial class Workshop
{
    /// <summary>
    /// Loads a mission's level, but first warns the player if his vehicle is too weak for the mission. The warning says which
    /// upgrades are too low, and offers the most important one: the engine or, for crawls, the winch. If all are too low, it
    /// offers the way to the workshop instead.
    /// </summary>
    /// <param name="name">
    /// The mission's name. If it belongs to the loaded level, the player finds it selected when he comes back from the workshop;
    /// another level's mission starts then.
    /// </param>
    public void PrepareTooDifficultModal(
        MissionKind kind,
        int missionEngineLevel,
        Action levelLoader,
        string name = ""
    )
    {
        if (
            PlayerVehicle.Object is not { } car
            || car == null
            || car.Get<CarUpgrader>() is not { } has
            // Nobody can upgrade a vehicle that he was only lent.
            || !ui.isMenu
                && PlayerVehicle.Current is { vehiclePreset: { } build }
                && GarageManager.Instance.garageData.ownedVehicles?.Contains(build) != true
        )
        {
            levelLoader();
            return;
        }
        int needed = missionEngineLevel - (kind.HasRivals ? has.LevelsAhead : 0);
        // Vehicles with tracks have no suspension to upgrade.
        bool hasTracks = car.Get<CarController>() is { tankSteer: true };
        bool allTooLow =
            has.EngUpgradeLevel < needed
            && (hasTracks || has.SuspUpgradeLevel < needed - 1)
            && has.WhlUpgradeLevel < needed;
        int decisive = kind.IsSlow ? UpgradeOffer.Winch : UpgradeOffer.Engine;
        float decisiveLevel = kind.IsSlow ? has.winchLevel : has.EngUpgradeLevel;
        if (!allTooLow && decisiveLevel >= needed)
        {
            levelLoader();
            return;
        }
        Analytics.DesignEvent(
            $"TooDifficult:{char.ToUpperInvariant(kind.Reported[0])}{kind.Reported[1..]}"
        );
        Analytics.DesignEvent(
            "TooDifficult:"
                + (
                    allTooLow ? "AllTooLow"
                    : kind.IsSlow ? "WinchTooLow"
                    : "EngineTooLow"
                )
        );
        ui.ShowModalEnum(ModalsEnum.TooDifficultModal);
        TooDifficultScreen shown = ui.ScreenOf<TooDifficultScreen>(ModalsEnum.TooDifficultModal);
        shown.Main.Content = TextManager.GetText(kind.TooDifficult);
        Compare(
            UpgradeOffer.Engine,
            has.EngUpgradeLevel,
            kind.IsSlow ? Math.Clamp(needed, 2, 7) - 2 : needed
        );
        Compare(
            UpgradeOffer.Suspension,
            has.SuspUpgradeLevel,
            kind.IsSlow ? needed : Math.Clamp(needed - 1, 0, 5)
        );
        Compare(UpgradeOffer.Wheels, has.WhlUpgradeLevel, needed);
        Compare(UpgradeOffer.Winch, has.winchLevel, kind.IsSlow ? needed : 0);
        shown.Start.OnClick = () =>
        {
            ui.HideModalEnum(ModalsEnum.TooDifficultModal);
            levelLoader();
        };
        UpgradeOffer offer = UpgradeOffer.For(
            GarageManager.Instance.GetActiveVehiclePreset(),
            decisive
        );
        Currency currency = offer.IsRare ? Currency.Gold : Currency.Points;
        shown.Upgrade.Label = allTooLow
            ? TextManager.GetText("ToWorkshop")
            : Amounts.Amount(offer.PriceIn(currency), currency);
        shown.Upgrade.Kind = Amounts.KindFor(allTooLow ? 0 : offer.PriceIn(currency), currency);
        shown.Upgrade.OnClick = () =>
        {
            ui.HideModalEnum(ModalsEnum.TooDifficultModal);
            if (allTooLow && !ui.isMenu)
            {
                ui.SetLastMenu((int)MenusEnum.PauseMenu);
                ui.ShowMenuEnum(MenusEnum.CarModMenu);
                SetUpInGameModding(
                    ui.Get<MissionSelectionManager>()!
                        .OffersHere(kind)
                        .FirstOrDefault(mission => mission.missionName == name)
                );
                travel = planned == null ? levelLoader : null;
                return;
            }
            if (allTooLow)
            {
                ui.YardWalk.EnterWorkshop();
                return;
            }
            AttemptBuyUpgrade(decisive);
        };

        void Compare(int upgrade, float level, int wanted)
        {
            Text text = shown.Levels[upgrade];
            text.Content = System.FormattableString.Invariant($"LVL{level}/LVL{wanted}");
            text.Object.Parent!.Active =
                level < wanted
                && (allTooLow || upgrade == decisive)
                && (upgrade != UpgradeOffer.Suspension || !hasTracks);
        }
    }
}
