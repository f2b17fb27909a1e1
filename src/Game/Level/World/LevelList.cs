namespace Vostrane.Game;

/// <summary>
/// List of the game's scenes by build index: 0 checks the installation, 1 is the menu, and level n has index n + 1. Levels
/// are the folders below content/Levels.
/// </summary>
public static class LevelList
{
    public const int InstallCheck = 0;
    public const int Menu = 1;
    public const int ProvingGround = 22;

    /// <summary>
    /// Build index of the level editor's scene. <see cref="EditorTrial"/> is that of the scene in which players' levels are
    /// driven.
    /// </summary>
    public const int Editor = 23;
    public const int EditorTrial = 24;

    /// <summary>Level number that rooms and menus use for every level made by a player.</summary>
    public const int PlayersLevelNumber = EditorTrial - 1;

    /// <summary>Folder of the yard: the scene behind the menu, in which the player's vehicles are shown.</summary>
    const string Yard = "Yard";

    static readonly LevelTraits nowhere = new();

    /// <summary>Settings of the levels by build index; null where there is no level.</summary>
    static readonly LevelTraits?[] all = ReadAll();

    /// <summary>Playable levels, in the order in which menus list them.</summary>
    public static IReadOnlyList<LevelTraits> Levels { get; } =
    [.. all.OfType<LevelTraits>().Where(static l => l is { IsBuilt: true, Number: > 0 })];

    /// <summary>The player-made level to edit or drive in.</summary>
    public static PlayersLevel? Chosen { get; private set; }

    /// <summary>Chooses the player-made level that the next scene shows.</summary>
    public static void Choose(PlayersLevel? level) => Chosen = level;

    /// <summary>Settings of the loaded level.</summary>
    public static LevelTraits Current => Of(GameStateManager.loadedLevelS);

    /// <summary>
    /// Converts a level's number, as used in menus and rooms, to the build index of its scene. Number 0 is the proving
    /// ground.
    /// </summary>
    public static int BuildIndexOf(int level) => level == 0 ? ProvingGround : level + 1;

    /// <summary>Settings of the level with a build index, or default ones if there is none.</summary>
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

    /// <summary>
    /// Whether vehicles can be driven in the level in this folder. That is true for all levels but the yard, the scene behind
    /// the menu.
    /// </summary>
    public static bool IsDriven(string folder) => folder != Yard;

    /// <summary>Starts to read a scene's level files on another thread, so that the level loads faster afterwards.</summary>
    public static void ReadAhead(int buildIndex)
    {
        if (Of(buildIndex) is { IsBuilt: true, Folder: not "" } level)
            LevelScene.ReadAhead(level.Folder);
    }

    /// <summary>Starts to read the models of the menu's surroundings on other threads.</summary>
    public static void ReadMenuAhead() => LevelScene.ReadModelsAhead(Yard);

    static System.Collections.IEnumerator BuildInstallCheck()
    {
        new GameObject("InstallCheck").Add<InstallCheck>();
        yield break;
    }

    /// <summary>Registers all scenes of the game with the engine.</summary>
    public static void Register()
    {
        // The first scene only checks whether the game is installed completely. Its name is empty, so that no code mistakes
        // it for a level.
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
