namespace Vostrane.Game;

/// <summary>Development keys that switch the ground between its fine and its coarse heights: F9 and F10.</summary>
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
