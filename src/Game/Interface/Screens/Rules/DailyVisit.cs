using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Opens and closes the screen of the day's event, whose vehicle stands in the yard meanwhile.</summary>
public sealed class DailyVisit(UIManager ui)
{
    // The first is true while the event's vehicle is being brought into the yard, the second while it is being removed.
    // Meanwhile the screen can't be opened or left again.
    bool waitingForABitDaily;
    bool waitingToDisableDaily;

    /// <summary>The routine that opens the screen. It is stopped when the player goes on before it has ended.</summary>
    Routine? opening;

    /// <summary>
    /// Whether the screen has anything to offer to a player who comes from the event: he can start it again, or he can pay for
    /// its vehicle.
    /// </summary>
    internal static bool IsWorthReturning =>
        BackendLogin.Instance.LoggedIn && (DailyEvent.Current.dailyRacePending || CanBuy());

    static bool CanBuy()
    {
        DailyRaceInfoShort today = DailyEvent.Current.currentDailyRaceInfo!;
        VehiclePreset vehicle = today.preset;
        SavingsGoal wish = new(vehicle.vehicleName, DailyOffer.For(vehicle, null).Points);
        return !today.IsOwned && wish.Saved(AccountNews.HasExplainedGold) >= 1;
    }

    /// <summary>Opens the event's screen with its vehicle in the yard.</summary>
    public void SetUpDailyRaceMenu()
    {
        if (!BackendLogin.Instance.LoggedIn || waitingForABitDaily || waitingToDisableDaily)
            return;
        ui.Viewpoint.Face(270, 5);
        opening = ui.StartRoutine(WaitABitForDaily());
    }

    IEnumerator WaitABitForDaily()
    {
        waitingForABitDaily = true;
        try
        {
            yield return ui.DarkenSteps(null);
            GameObject? vehicle = ui.Yard!.SpawnDailyCar(
                DailyEvent.Current.currentDailyRaceInfo!.preset
            );
            while (vehicle != null && vehicle!.Get<VehicleInfo>() is { spawning: true })
                yield return null;
            yield return Wait.RealSeconds(0.1f);
            ui.ShowMenuEnum(MenusEnum.DailyRace);
            ui.Opening.firstMenuShown = true;
            if (!Preferences.Has("dailyInfoShown"))
            {
                Preferences.SetInt("dailyInfoShown", 1);
                ui.ShowModalEnum(ModalsEnum.DailyMissionInfoModal);
            }
            // The player may press a button as soon as he sees it.
            waitingForABitDaily = false;
            yield return ui.UnDarkenSteps(null);
            if (Session.Current.postDailyRace)
                yield return Wait.Seconds(2);
        }
        finally
        {
            waitingForABitDaily = false;
            Session.Current.LeaveDailyPage();
            ui.EndDarkness();
        }
    }

    /// <summary>Leaves the screen of the day's event for the main menu.</summary>
    public void DisableDailyRaceMenu() => LeaveDailyRaceFor(MenusEnum.MainMenu);

    public void LeaveDailyRaceFor(MenusEnum next)
    {
        if (!waitingForABitDaily && !waitingToDisableDaily)
            ui.StartRoutine(PutDailyAway(false, next));
    }

    /// <summary>Goes to the garage and shows the vehicle that was just bought.</summary>
    public void LeaveDailyWithVehicle() => ui.StartRoutine(PutDailyAway(true));

    /// <summary>
    /// Removes the event's vehicle and brings the player's own vehicles back to the yard. If he bought a vehicle, the garage
    /// opens with it; otherwise the given menu opens.
    /// </summary>
    IEnumerator PutDailyAway(bool isBought, MenusEnum next = MenusEnum.MainMenu)
    {
        waitingToDisableDaily = true;
        ui.StopRoutine(opening);
        try
        {
            yield return ui.DarkenSteps(null);
            MenuGarageCarSpawner yard = ui.Yard!;
            yard.DespawnDailyCar();
            if (isBought)
                yard.DestroyAll(false);
            while (isBought && yard.initialized)
                yield return null;
            // The yard doesn't exist yet if the player comes straight from driving the event.
            if (!yard.initialized)
                yard.Init();
            while (!yard.initialized)
                yield return null;
            yard.SelectOwnedCar(yard.garageIndex, out float yaw);
            ui.Viewpoint.Face(yaw);
            if (isBought)
                ui.YardWalk.EnterGarage();
            else
                ui.ShowMenuEnum(next);
            yield return ui.UnDarkenSteps(null);
        }
        finally
        {
            waitingToDisableDaily = false;
            ui.EndDarkness();
        }
    }

    public void StartDailyRace()
    {
        if (!DailyEvent.Current.dailyRacePending || waitingForABitDaily || waitingToDisableDaily)
            return;
        ui.StopRoutine(opening);
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        DailyEvent.Current.currentDailyRaceInfo!.Renew();
        Session.Current.BeginDaily();
        ui.MissionStart.GoToDailyRace();
    }
}
