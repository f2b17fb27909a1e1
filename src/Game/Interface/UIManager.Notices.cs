namespace Vostrane.Game;

/// <summary>Draws the eye to what is new or cheaper, and leads to the game's pages.</summary>
public partial class UIManager
{
    /// <summary>The player sees this version of the game for the first time.</summary>
    public bool showcaseNewFeatures;

    /// <summary>Point at what a new version brings.</summary>
    public readonly List<GameObject> NewFeatureArrows = [];

    // Labels that tell of lower prices, for points and for money; the shop's screens add theirs.
    readonly List<Text> salePercentageTexts = [];
    readonly List<Text> iapSalePercentageTexts = [];

    /// <summary>For players whose purchase went wrong; the store shows it.</summary>
    public GameObject? PurchaseTroubleButton;

    public GameObject? FacebookMainMenuButton;
    public GameObject? FacebookMainMenuGroupButton;

    /// <summary>The player has been on the game's page and had his reward for it.</summary>
    public bool likedFacebook;
    public bool shouldFacebookButtonBeEnabled;
    public bool shouldStoreFacebookButtonBeEnabled;

    /// <summary>Countries, as the European Union writes them, whose law lets nobody's data go to adverts without his consent.</summary>
    public static readonly string[] GDPRCountries =
    [
        .. "BE EL LT PT BG ES LU RO CZ FR HU SI DK HR MT SK".Split(' '),
        .. "DE IT NL FI EE CY AT SE IE LV PL UK CH NO IS LI".Split(' '),
    ];

    /// <summary>Puts an arrow beside a line of a menu; it is seen only in the first run of a new version.</summary>
    public void MarkAsNew(Button line)
    {
        Picture arrow = line.Object.AddIcon("left", Tone.Accent);
        arrow.Area.IgnoreLayout = true;
        arrow.Area.Pin(1, 0.5f, 44, 44, -16);
        arrow.Object.Add<ScalePulse>();
        arrow.Object.Active = showcaseNewFeatures;
        NewFeatureArrows.RemoveAll(static a => a == null);
        NewFeatureArrows.Add(arrow.Object);
    }

    void ShowNewFeatures()
    {
        foreach (GameObject arrow in NewFeatureArrows)
            Show(arrow, showcaseNewFeatures);
    }

    /// <summary>For developers: the next menu points at new features again.</summary>
    public void DeleteUpdateKey()
    {
        Preferences.Delete("v37LaunchCompleted");
        showcaseNewFeatures = true;
        Init();
    }

    void HideSale() => Hide(salePercentageTexts);

    void HideIapSale() => Hide(iapSalePercentageTexts);

    static void Hide(List<Text> labels)
    {
        labels.RemoveAll(static l => l == null);
        foreach (Text label in labels)
            label.Object.Active = false;
    }

    /// <summary>The pages are written in English. Without an address there is nothing to lead to.</summary>
    public void ShowHideFacebook(bool show)
    {
        shouldFacebookButtonBeEnabled = show;
        shouldStoreFacebookButtonBeEnabled = show && !likedFacebook && isMenu;
        Show(FacebookMainMenuButton, show && Links.Has("Facebook"));
        Show(FacebookMainMenuGroupButton, show && Links.Has("FacebookGroup"));
    }
}
