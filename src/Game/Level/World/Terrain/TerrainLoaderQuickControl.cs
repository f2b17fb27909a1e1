namespace Vostrane.Game;

/// <summary>Switches the level's ground between its fine and its coarse heights while one works on it: F9 and F10.</summary>
public class TerrainLoaderQuickControl : Component
{
    TerrainLoader? mainTerrainLoader;
    bool hasLoader;

    protected override void OnEnabled()
    {
        mainTerrainLoader = GameObject.FindFirst<TerrainLoader>(true);
        hasLoader = mainTerrainLoader != null;
    }

    protected override void OnFrame()
    {
        if (Input.Pressed(Key.F9))
            LoadHiRes();
        if (Input.Pressed(Key.F10))
            LoadLoRes();
    }

    void LoadHiRes()
    {
        if (hasLoader)
            mainTerrainLoader!.LoadHiRes();
    }

    void LoadLoRes()
    {
        if (hasLoader)
            mainTerrainLoader!.LoadLoRes();
    }
}
