namespace Vostrane.Game;

/// <summary>Draws the eye to what is new or cheaper, and leads to the game's pages.</summary>
public partial class UIManager
{
    /// <summary>The player sees this version of the game for the first time.</summary>
    public bool showcaseNewFeatures;

    // Labels that tell of lower prices, for points and for money; the shop's screens add theirs.
    readonly List<Text> salePercentageTexts = [];
    readonly List<Text> iapSalePercentageTexts = [];

    /// <summary>For players whose purchase went wrong; the store shows it.</summary>
    public GameObject? PurchaseTroubleButton;

    /// <summary>Countries, as the European Union writes them, whose law lets nobody's data go to adverts without his consent.</summary>
    public static readonly string[] GDPRCountries =
    [
        .. "BE EL LT PT BG ES LU RO CZ FR HU SI DK HR MT SK".Split(' '),
        .. "DE IT NL FI EE CY AT SE IE LV PL UK CH NO IS LI".Split(' '),
    ];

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
}
