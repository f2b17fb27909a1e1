namespace Vostrane.Game;

/// <summary>Switches the level's ground between its fine and its coarse heights while one works on it: F9 and F10.</summary>
public class TerrainLoaderQuickControl : Component
{
    public TerrainLoader? mainTerrainLoader;
    public bool hasLoader;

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

    public void LoadHiRes()
    {
        if (hasLoader)
            mainTerrainLoader!.LoadHiRes();
    }

    public void LoadLoRes()
    {
        if (hasLoader)
            mainTerrainLoader!.LoadLoRes();
    }
}
