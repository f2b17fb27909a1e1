namespace Vostrane.Game;

/// <summary>Labels of a menu and the ids of their texts, one for each.</summary>
public class LanguageMenuBlock
{
    public Text?[] richTextArray = [];
    string[] textNames = [];

    /// <summary>Writes each text in the present language.</summary>
    public void Fill()
    {
        for (int i = 0; i < Math.Min(richTextArray.Length, textNames.Length); i++)
            if (richTextArray[i] is { } label && label != null)
                label.Content = TextManager.GetText(textNames[i]);
    }
}
