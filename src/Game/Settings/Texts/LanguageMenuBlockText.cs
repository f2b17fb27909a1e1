namespace Vostrane.Game;

/// <summary>Texts that stand in the scene, and their ids, one for each.</summary>
public class LanguageMenuBlockText
{
    WorldText?[] textArray = [];
    string[] textNames = [];

    /// <summary>Writes each text in the present language.</summary>
    public void Fill()
    {
        foreach ((WorldText? label, string id) in textArray.Zip(textNames))
            if (label != null)
                label!.Content = TextManager.GetText(id);
    }
}
