/*
 * Gives labels in the scene their texts from TextManager, finding each by its path when
 * UpdateStrings is called; the first frame only logs the language.
 */
namespace Vostrane.Game;

/// <summary>Fills in the texts of menus that stand in a level's scene.</summary>
public class InGameLangSet : BaseComponent
{
    static readonly (string Path, string Id)[] texts =
    [
        ("MenuGroup/Loading/TEXT", "LOADING"),
        ("MenuGroup/PauseMenu/Buttons/Button_Resume/Text", "RESUME"),
        ("MenuGroup/PauseMenu/Buttons/Button_Restart/Text", "RESTART"),
        ("MenuGroup/PauseMenu/Buttons/Button_Quit/Text", "MAINMENU"),
        ("MenuGroup/WinMenu/Buttons/Button_Restart/Text", "RESTART"),
        ("MenuGroup/FailMenu/Buttons/Button_Restart/Text", "RESTART"),
        ("MenuGroup/FailMenu/FAILTEXT", "LOST"),
    ];

    protected override void OnFirstFrame()
    {
        if (At("MenuGroup/MainMenu/Button_Lang") != null)
            Log.Info($"LANGUAGE IS SET TO {Preferences.GetInt("Lang")}");
    }

    public void UpdateStrings()
    {
        // Entries whose object or WorldText is missing are skipped.
        foreach ((string path, string id) in texts)
            if (At(path)?.Get<WorldText>() is { } text)
                text.Content = TextManager.GetText(id);
    }

    static GameObject? At(string path)
    {
        // "MenuGroup/Loading/TEXT" splits into the root "MenuGroup" and the rest, "Loading/TEXT".
        // A path without a slash would throw, as the index is then -1.
        int root = path.IndexOf('/');
        return GameObject.FindByName(path[..root])?.Find(path[(root + 1)..]);
    }
}
