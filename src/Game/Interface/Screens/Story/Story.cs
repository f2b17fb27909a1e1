using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Runs the story missions: a character asks for help, the player drives the mission, and the character thanks him.
/// </summary>
public sealed class Story(UIManager ui)
{
    /// <summary>
    /// Runs when the player wants to hear a character's request: shows the request, or the price if the mission must be
    /// unlocked first.
    /// </summary>
    public void Listen()
    {
        if (SpecialMissionManager.Offered is not { } mission)
            return;
        AccountNews.Meet(mission.thisSpecialMissionTrack);
        mission.purchased = SpecialMissionManager.IsPaid(mission);
        ui.HideModalEnum(ModalsEnum.ShowSpecialMissionInfoModal);
        ui.Pause.PauseGame(true);
        if (mission.IsWaiting)
        {
            ui.ScreenOf<CharacterScreen>(ModalsEnum.CharMission).PutOff(mission);
            ui.ShowModalEnum(ModalsEnum.CharMission);
            return;
        }
        Log.Info($"clicked special button, {(mission.purchased ? "do not " : "")}need to pay");
        if (mission.purchased)
            Ask(mission);
        else
            ui.AccountNews.SpareFirstParts(mission.rarePartsPrice, Pay, AskForParts);
    }

    void AskForParts() => ui.ShowModalEnum(ModalsEnum.SpecialMissionUnlockConfirm);

    void Ask(SpecialMission mission) => Show(mission, "_text", true);

    /// <summary>Seconds of fireworks between the finish of a last show and the character's thanks.</summary>
    const float Fireworks = 8;

    /// <summary>
    /// Stops the player's vehicle, shows the character's thanks, and lets the arrow lead to the place where he waits next.
    /// </summary>
    public void Thank(SpecialMission mission)
    {
        PlayerVehicle.Driver.Living()?.showWinMenu(!mission.Kind.HasWay);
        if (mission.IsLastShow)
            ui.StartRoutine(ThankLater(mission));
        else
            Answer(mission);
    }

    IEnumerator ThankLater(SpecialMission mission)
    {
        // The vehicle stops, but the rockets fly as fast as ever.
        Clock.TimeScale = 1;
        ui.ShowMenuEnum(MenusEnum.FinishBlocker);
        yield return Wait.Seconds(Fireworks);
        if (mission == null)
            yield break;
        mission.EndShow();
        PlayerVehicle.Driver.Living()?.showWinMenu(false);
        ui.ShowMenuEnum(MenusEnum.InGameUI);
        Answer(mission);
    }

    void Answer(SpecialMission mission)
    {
        ui.Waypoint.Choose(null);
        ui.Waypoint.LeadToStory();
        Show(mission, "_win", false);
        finished = mission;
        if (mission.Earned is not null)
            ui.UISM.Living()?.PlayTrophy();
    }

    /// <summary>The mission for which a character has thanked the player last.</summary>
    SpecialMission? finished;

    /// <summary>
    /// Moves the vehicle that the player has earned with a whole story into his garage, and puts him into it where he stands.
    /// </summary>
    public void GetIn()
    {
        if (finished.Living() is { Earned: { } vehicle })
            Fetch(
                vehicle,
                () =>
                {
                    Leave();
                    GarageManager.Instance.SelectVehicleAtIndex(0, true);
                }
            );
    }

    /// <summary>
    /// Moves a vehicle that the player has earned with a whole story to the front of his garage, and then runs the given action.
    /// </summary>
    public void Fetch(VehiclePreset earned, Action show)
    {
        int track = earned.auxValues[AuxIndex.ProjectTrack];
        ui.Checkout.Buy(
            new Order(new Goods.Project(track, $"Special{track}FinalUnlock"), Currency.Points, 0),
            show
        );
    }

    void Show(SpecialMission mission, string words, bool asks)
    {
        ui.ScreenOf<CharacterScreen>(ModalsEnum.CharMission)
            .Say(mission, mission.backendId + words, asks);
        ui.ShowModalEnum(ModalsEnum.CharMission);
    }

    /// <summary>Unlocks the character's mission for its price in rare parts.</summary>
    public void Pay()
    {
        if (SpecialMissionManager.Offered is { } mission)
            ui.Checkout.Buy(
                new Order(
                    new Goods.AccountItem(SpecialMissionsInfo.Catalogue, mission.backendId),
                    Currency.RareParts,
                    mission.rarePartsPrice
                ),
                OnPaid
            );
    }

    void OnPaid()
    {
        ui.HideModalEnum(ModalsEnum.SpecialMissionUnlockConfirm);
        ui.UISM.Living()?.PlayKaching();
        // The player may have left the level before the account service answered.
        if (SpecialMissionManager.Offered is not { } mission)
            return;
        SpecialMissionManager.Open(mission);
        mission.purchased = true;
        Ask(mission);
    }

    /// <summary>Buys the character's finished vehicle. The player gets it in place of the wreck that he was restoring.</summary>
    public void BuyVehicle()
    {
        if (
            SpecialMissionManager.Offered is not { SellsVehicle: true } mission
            || mission.ReadVehicleForSale() is not { } vehicle
        )
            return;
        int track = mission.thisSpecialMissionTrack;
        ui.Checkout.Sell(
            Labels.T("BuyVehicleQ", VehicleNames.Of(vehicle)),
            new Order(
                new Goods.Project(track, $"Special{track}UpgradedUnlock", vehicle),
                Currency.Gold,
                mission.vehicleGoldPurchasePrice
            ),
            () =>
            {
                Leave();
                ui.UISM.Living()?.PlayKaching();
                SpecialMissionManager.RefreshSpecialMissions();
                ui.ShowSmallInfoModalWithGetText("StoryVehicleBought");
            }
        );
    }

    public void Begin()
    {
        Leave();
        if (SpecialMissionManager.Offered is not { } mission)
            return;
        mission.mControl!.Choose(mission);
        mission.mControl.startActiveMission();
    }

    /// <summary>Shows the missions that bring something that a character needs.</summary>
    internal void LookFor(Favour favour)
    {
        MenusEnum from = (MenusEnum)ui.currentMenu;
        if (ui.IsModalShown(ModalsEnum.CharMission))
        {
            // If the game went on for a moment, the character at whose marker the vehicle stands would ask again.
            Close();
            ui.Pause.PauseGame(true);
            from = MenusEnum.PauseMenu;
        }
        ui.SetLastMenu((int)from);
        ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect);
        ui.ScreenOf<AllMissionsScreen>(MenusEnum.MainMenuMissionSelect).Show(favour);
    }

    /// <summary>The label of a button that takes the player to the character of a series of missions.</summary>
    internal static string TellWay(int track) =>
        Labels.T(
            "StoryVisit",
            Labels.T(SpecialMissionManager.people[track]),
            Labels.T(SpecialMissionManager.levels[track])
        );

    /// <summary>Takes the player to the character of a series of missions. Loads his level first if it is another one.</summary>
    public void Visit(int track)
    {
        Session.Current.storyToVisit = track;
        int level = SpecialMissionManager.LevelOf(track);
        if (LevelList.Current.Number != level)
        {
            ui.Travel.LoadLevel(level);
            return;
        }
        ui.RunOutcome.LeaveResult();
        Leave();
        Arrive();
    }

    /// <summary>
    /// Puts the player's vehicle in front of the character whom he wanted to visit. Returns whether there is one in this level.
    /// </summary>
    internal bool Arrive()
    {
        int? track = Session.Current.storyToVisit;
        Session.Current.storyToVisit = null;
        // Missions that have just been loaded all count as offered.
        if (
            SpecialMissionManager.Find(mission =>
                mission.thisSpecialMissionTrack == track && mission.IsNext
            )
            is not { } host
        )
            return false;
        ui.controlUIManager?.WinchControls.ReleaseWinches();
        host.Receive();
        return true;
    }

    public void Leave()
    {
        Close();
        ui.Pause.Resume();
    }

    /// <summary>Ends the talk with the character.</summary>
    void Close()
    {
        ui.HideModalEnum(ModalsEnum.CharMission);
        ui.HideModalEnum(ModalsEnum.SpecialMissionUnlockConfirm);
        PlayerVehicle.Driver.Living()?.ReleaseBrakes();
        // The rivals of a story's race would drive on for ever.
        finished.Living()?.StopMissionObjects();
        finished = null;
    }
}
