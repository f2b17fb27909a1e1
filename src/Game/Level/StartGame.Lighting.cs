using System.Collections;

namespace Vostrane.Game;

/// <summary>The part of this class that switches the level between day and night, and the vehicle's headlights on at night.</summary>
public partial class StartGame
{
    public bool isNight { get; private set; }

    static LightingDataManager? Lighting => GameObject.FindFirst<LightingDataManager>();

    void MakeNight()
    {
        isNight = true;
        if (Lighting is { } lighting)
            lighting.LoadNight(AfterLightingLoad);
        ForgetWishes();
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

    /// <summary>Makes it day if it is night. Night returns as soon as <c>lasts</c> is false.</summary>
    public void MakeDayWhile(Func<bool> lasts)
    {
        if (!isNight)
            return;
        isNight = false;
        if (Lighting is { } lighting)
            lighting.LoadDay(AfterLightingLoad);
        ForgetWishes();
        StartRoutine(ReturnToNight(lasts));
    }

    IEnumerator ReturnToNight(Func<bool> lasts)
    {
        do yield return null;
        while (lasts());
        MakeNight();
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
