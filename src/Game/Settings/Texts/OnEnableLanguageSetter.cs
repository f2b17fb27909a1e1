/*
 * Fills two blocks of labels at once if TextManager has finished its first load, or else from a
 * routine that checks again until it has.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Fills a panel's texts whenever it is shown.</summary>
public class OnEnableLanguageSetter : Component
{
    LanguageMenuBlock myBlock = new();
    LanguageMenuBlockText myBlockText = new();

    protected override void OnEnabled() => Load();

    void Load()
    {
        if (TextManager.firstLoadDone)
            Fill();
        else if (Object.ActiveInHierarchy)
            StartRoutine(FillLater());
    }

    IEnumerator FillLater()
    {
        while (!TextManager.firstLoadDone)
            yield return null;
        Fill();
    }

    void Fill()
    {
        myBlock.Fill();
        myBlockText.Fill();
    }

    public void LoadEn() => LoadTable("en");

    public void LoadRu() => LoadTable("ru");

    void LoadTable(string language)
    {
        TextManager.LoadLanguage(language);
        Load();
    }
}
