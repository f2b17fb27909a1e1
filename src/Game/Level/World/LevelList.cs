namespace Vostrane.Game;

/// <summary>The scenes of the game by build index: 0 checks the install, 1 is the menu, level n is n + 1. Levels are the folders below content/Levels.</summary>
public static class LevelList
{
    public const int InstallCheck = 0;
    public const int Menu = 1;
    public const int ProvingGround = 22;

    /// <summary>The level editor, and the scene in which players' levels are driven.</summary>
    public const int Editor = 23;
    public const int EditorTrial = 24;

    /// <summary>The number by which rooms and menus know players' levels, whichever it is.</summary>
    public const int PlayersLevelNumber = EditorTrial - 1;

    /// <summary>The level around the menu.</summary>
    const string Yard = "Yard";

    static readonly LevelTraits nowhere = new();

    /// <summary>Level traits by build index; null where there is no level.</summary>
    static readonly LevelTraits?[] all = ReadAll();

    /// <summary>Playable levels, in the order of menus.</summary>
    public static IReadOnlyList<LevelTraits> Levels { get; } =
    [.. all.OfType<LevelTraits>().Where(static l => l is { IsBuilt: true, Number: > 0 })];

    /// <summary>The player's level that is edited or driven in; chosen before its scene is loaded.</summary>
    public static PlayersLevel? Chosen { get; set; }

    /// <summary>Traits of the loaded level.</summary>
    public static LevelTraits Current => Of(GameStateManager.loadedLevelS);

    /// <summary>The build index of a level's number; 0 is the proving ground.</summary>
    public static int BuildIndexOf(int level) => level == 0 ? ProvingGround : level + 1;

    /// <summary>Traits of the level with a build index, or empty ones.</summary>
    public static LevelTraits Of(int buildIndex) =>
        buildIndex is Editor or EditorTrial ? Chosen?.Traits ?? nowhere
        : (uint)buildIndex < (uint)all.Length ? all[buildIndex] ?? nowhere
        : nowhere;

    static LevelTraits?[] ReadAll()
    {
        LevelTraits?[] found = new LevelTraits?[Editor];
        string folder = Path.Combine(Resources.Folder, "Levels");
        foreach (string level in Directory.Exists(folder) ? Directory.GetDirectories(folder) : [])
        {
            LevelTraits traits = LevelTraits.Read(level);
            int index = traits.Folder == Yard ? Menu : BuildIndexOf(traits.Number);
            if (index < Menu || index >= found.Length)
                continue;
            if (found[index] is { } other)
                Log.Warning($"{other.Folder} and {traits.Folder} have the same number");
            else
                found[index] = traits;
        }
        return found;
    }

    /// <summary>Whether vehicles are driven in the level of a folder; in the yard they are only shown.</summary>
    public static bool IsDriven(string folder) => folder != Yard;

    /// <summary>Begins to read a scene's level while other things are still being made ready.</summary>
    public static void ReadAhead(int buildIndex)
    {
        if (Of(buildIndex) is { IsBuilt: true, Folder: not "" } level)
            LevelScene.ReadAhead(level.Folder);
    }

    /// <summary>Begins to read the models around the menu.</summary>
    public static void ReadMenuAhead() => LevelScene.ReadModelsAhead(Yard);

    static System.Collections.IEnumerator BuildInstallCheck()
    {
        new GameObject("InstallCheck").Add<InstallCheck>();
        yield break;
    }

    /// <summary>Makes every scene known to the engine.</summary>
    public static void Register()
    {
        // The install check has no name, so that it doesn't count as a place of its own.
        Scenes.Register("", InstallCheck, static _ => BuildInstallCheck());
        for (int i = 0; i < all.Length; i++)
            if (all[i] is { IsBuilt: true, Folder: var folder })
                Scenes.Register(
                    i == Menu ? "menu" : folder,
                    i,
                    scene => LevelScene.Build(folder, scene)
                );
        Scenes.Register("LE_LevelEditor", Editor, LevelScene.BuildChosen);
        Scenes.Register("LE_LevelGame", EditorTrial, LevelScene.BuildChosen);
    }
}
