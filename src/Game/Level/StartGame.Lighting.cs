namespace Vostrane.Game;

/// <summary>Switches a level to its night and back.</summary>
public partial class StartGame
{
    public bool isNight;

    static LightingDataManager? Lighting => GameObject.FindFirst<LightingDataManager>();

    void MakeNight()
    {
        if (Lighting is { } lighting)
            lighting.LoadNight(AfterLightingLoad);
        isNight = true;
        GameStateManager.Instance.night = false;
    }

    /// <summary>Races need daylight.</summary>
    public void MakeDay()
    {
        if (!isNight)
            return;
        if (Lighting is { } lighting)
            lighting.LoadDay(AfterLightingLoad);
        isNight = false;
        GameStateManager.Instance.night = false;
    }

    void AfterLightingLoad()
    {
        Log.Detail($"AfterLightingLoad");
        defaultFogColor = Sky.Fog;
        SetQuality(false, -1, -1, -1);
    }
}
