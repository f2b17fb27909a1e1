using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Checks in the first scene whether the game's content folder is there, and then opens the menu. Without the folder, the
/// player sees an explanation instead of an empty window.
/// </summary>
public sealed class InstallCheck : Component
{
    /// <summary>A content file that every start needs; its presence shows that the folder is complete.</summary>
    const string Marker = "Levels/Yard/level";

    bool _firstUpdateInvoked;

    protected override void OnFrame()
    {
        if (_firstUpdateInvoked)
            return;
        _firstUpdateInvoked = true;
        StartRoutine(OnFirstUpdate());
    }

    IEnumerator OnFirstUpdate()
    {
        if (Resources.FileOf(Marker, ".txt") is null)
        {
            // The error message is written here in both languages, because the language files may be missing too.
            string language = LanguageManager.FirstLanguage();
            Log.Info($"Setting Error text, lang is {language}");
            Log.Info(language == "ru" ? "Russian text" : "English text");
            string text =
                language == "ru"
                    ? "Похоже, что файлы игры не загрузились. Установите игру заново: рядом с ней должна быть папка content."
                    : "It looks like the game's files are missing. Install the game again: the folder content belongs beside it.";
            Log.Error($"{Resources.Folder} is missing or empty");
            Notices.Current?.Tell(text, OnConfirmButtonClicked);
            yield break;
        }
        LevelList.ReadMenuAhead();
        yield return Wait.RealSeconds(0.1f);
        Log.Info("Preload: Calling Main Menu load");
        Loading menu = Scenes.Load(LevelList.Menu);
        Log.Info("Preload: Called Main Menu load");
        yield return menu;
        Scenes.Active = menu.Scene!;
        Scenes.Unload(Object.Scene);
    }

    static void OnConfirmButtonClicked()
    {
        Log.Info("quitting");
        Loop.Quit();
    }
}
