namespace Vostrane.Game;

/// <summary>A line in the list of whole set-ups: its name, the level it needs, and what it costs.</summary>
public sealed class SuspensionListEntry : Component
{
    public Button MyButton = null!;
    public Text TitleText = null!;
    public Text LevelText = null!;
    public Text PriceText = null!;

    bool isUser;

    public void Init(bool isUser, bool owned, string title, int price, int lvl, Action? onPress)
    {
        this.isUser = isUser;
        // What the player made has his own words; the others are named in his language.
        TitleText.Content = isUser ? title : TextManager.GetText(title);
        LevelText.Content = Labels.T("SetupLevel", lvl);
        PriceText.Content = Amounts.Amount(price, Currency.Gold);
        PriceText.Object.Active = !owned;
        MyButton.OnClick = onPress;
        SetDelMode(false);
    }

    /// <summary>Shows which ones a press would delete.</summary>
    public void SetDelMode(bool del) =>
        TitleText.Tone =
            !isUser ? Tone.Accent
            : del ? Tone.Bad
            : Tone.Good;
}
