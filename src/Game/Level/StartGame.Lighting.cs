using System.Collections;

namespace Vostrane.Game;

/// <summary>Switches a level to its night and back.</summary>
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
    /// Headlights are on at first by night in each vehicle that the player gets into; he may switch them off.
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

    /// <summary>Makes it day, because races need daylight.</summary>
    public void MakeDay()
    {
        if (!isNight)
            return;
        isNight = false;
        if (Lighting is { } lighting)
            lighting.LoadDay(AfterLightingLoad);
        ForgetWishes();
    }

    /// <summary>Forgets the request for night, which holds for one drive only.</summary>
    static void ForgetWishes()
    {
        Session.Current.night = false;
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
