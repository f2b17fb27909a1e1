namespace Vostrane.Game;

/// <summary>The scenes of the game by build index: 0 checks the install, 1 is the menu, level n is n + 1.</summary>
public static class LevelList
{
    public const int InstallCheck = 0;
    public const int Menu = 1;
    public const int ProvingGround = 22;

    /// <summary>In which the level editor lets its level be tried out.</summary>
    public const int EditorTrial = 24;

    /// <summary>Folder and build index of each scene that stands on ground.</summary>
    static readonly (string Folder, int BuildIndex)[] grounds =
    [
        ("Yard", Menu),
        ("Forest", 2),
        ("Desert", 3),
        ("ProvingGround", ProvingGround),
    ];

    /// <summary>The build index of a level's number; 0 is the proving ground.</summary>
    public static int BuildIndexOf(int level) => level == 0 ? ProvingGround : level + 1;

    /// <summary>Begins to read a scene's level while other things are still being made ready.</summary>
    public static void ReadAhead(int buildIndex)
    {
        foreach ((string folder, int index) in grounds)
            if (index == buildIndex)
                LevelScene.ReadAhead(folder);
    }

    static System.Collections.IEnumerator BuildInstallCheck()
    {
        new GameObject("InstallCheck").Add<InstallCheck>();
        yield break;
    }

    /// <summary>Makes every scene known to the engine.</summary>
    public static void Register()
    {
        // Without a name it counts as no place of its own.
        Scenes.Register("", InstallCheck, static _ => BuildInstallCheck());
        foreach ((string folder, int buildIndex) in grounds)
            Scenes.Register(
                buildIndex == Menu ? "menu" : folder,
                buildIndex,
                scene => LevelScene.Build(folder, scene)
            );
    }
}
