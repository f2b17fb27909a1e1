namespace Vostrane.Game;

/// <summary>Web pages by name. Their addresses are in content/Interface/links.txt.</summary>
public static class Links
{
    public static string Of(string name) =>
        Resources.Load<TextAsset>("Interface/links") is { } text
            ? SectionText.Parse(text.Text, "links").Section("links").Text(name)
            : "";

    public static bool Has(string name) => Of(name) != "";

    /// <summary>Opens an address; by default in the player's browser.</summary>
    public static Action<string> OpenAddress { get; internal set; } = Window.OpenPage;

    /// <summary>Opens a page in the player's browser.</summary>
    public static void Open(string name)
    {
        OpenAddress(Of(name));
        Analytics.DesignEvent("InfoLinks:" + name);
    }
}
