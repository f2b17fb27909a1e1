namespace Vostrane.Game;

/// <summary>Pages outside the game, by name. Their addresses stand in content/Interface/links.txt.</summary>
public static class Links
{
    static string Of(string name) =>
        Resources.Load<TextAsset>("Interface/links") is { } text
            ? SectionText.Parse(text.Text, "links").Section("links").Text(name)
            : "";

    public static bool Has(string name) => Of(name) != "";

    /// <summary>Opens a page in the player's browser.</summary>
    public static void Open(string name)
    {
        Window.OpenPage(Of(name));
        Analytics.DesignEvent("InfoLinks:" + name);
    }
}
