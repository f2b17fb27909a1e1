using System.Collections;

namespace Vostrane.Game;

/// <summary>The part of this class that switches the level between day and night, and the vehicle's headlights on at night.</summary>
public partial class StartGame
{
    public bool isNight { get; private set; }

    /// <summary>Whether the player has chosen to drive by night. Some missions have an hour of their own.</summary>
    public bool HasChosenNight { get; private set; }

    /// <summary>Whether the player wants to drive by night: in this level, or in the next one while he is in the menu.</summary>
    internal static bool WantsNight =>
        Session.Current.night || Current.Living() is { HasChosenNight: true };

    /// <summary>Waits for the end of a mission that has an hour of its own.</summary>
    Routine? exception;

    static LightingDataManager? Lighting => GameObject.FindFirst<LightingDataManager>();

    void MakeNight()
    {
        HasChosenNight = true;
        Show(night: true);
    }

    void Show(bool night)
    {
        if (night == isNight)
            return;
        isNight = night;
        if (Lighting is { } lighting)
        {
            if (night)
                lighting.LoadNight(AfterLightingLoad);
            else
                lighting.LoadDay(AfterLightingLoad);
        }
        ForgetWishes();
        if (night)
            StartRoutine(LightTheWay());
    }

    /// <summary>
    /// Switches the headlights on whenever the player gets into another vehicle at night. He can still switch them off.
    /// </summary>
    IEnumerator LightTheWay()
    {
        VehicleInfo? lit = null;
        while (isNight)
        {
            if (
                PlayerVehicle.Current is { spawning: false, hlc: { } lamps } driven
                && driven != lit
            )
            {
                lamps.ToggleLights(true, true);
                lit = driven;
            }
            yield return null;
        }
        if (lit != null)
            lit!.hlc!.ToggleLights(false, true);
    }

    /// <summary>Makes it day or night. The hour that the player has chosen returns as soon as <c>lasts</c> is false.</summary>
    public void ShowWhile(bool night, Func<bool> lasts)
    {
        StopRoutine(exception);
        Show(night);
        exception = StartRoutine(Return(lasts));
    }

    IEnumerator Return(Func<bool> lasts)
    {
        do yield return null;
        while (lasts());
        Show(HasChosenNight);
    }

    /// <summary>Resets the player's request to drive at night, because it is valid for one drive only.</summary>
    static void ForgetWishes()
    {
        Session.Current.DriveBy(night: false);
        if (MultiplayerManager.instance is { } rooms && rooms != null)
            rooms.Search.wantNight = false;
    }

    void AfterLightingLoad()
    {
        Log.Detail($"AfterLightingLoad");
        Quality quality = Get<Quality>()!;
        quality.defaultFogColor = Sky.Fog;
        quality.Apply(-1, -1, -1);
        LevelSounds.ShowHour(isNight);
    }
}
