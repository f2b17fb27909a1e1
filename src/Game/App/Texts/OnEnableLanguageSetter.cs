/*
 * Fills the text block at once if TextManager has finished its first load, and otherwise from a
 * routine that waits for it.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Fills a panel's texts whenever it is shown.</summary>
public class OnEnableLanguageSetter : Component
{
    public LanguageMenuBlock myBlock = new();

    protected override void OnEnabled() => Load();

    public void Load()
    {
        // An inactive object starts no routine here; OnEnabled calls this again once it is shown.
        if (TextManager.firstLoadDone)
            myBlock.Fill();
        else if (Object.ActiveInHierarchy)
            StartRoutine(FillLater());
    }

    IEnumerator FillLater()
    {
        while (!TextManager.firstLoadDone)
            yield return null;
        myBlock.Fill();
    }

    public void LoadEn() => LoadTable("en");

    public void LoadRu() => LoadTable("ru");

    void LoadTable(string language)
    {
        TextManager.LoadLanguage(language);
        Load();
    }
}
