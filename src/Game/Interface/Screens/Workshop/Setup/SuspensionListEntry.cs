namespace Vostrane.Game;

/// <summary>A line in the list of whole set-ups: its name, the level it needs, and what it costs.</summary>
public sealed class SuspensionListEntry : Component
{
    Button MyButton = null!;
    Text TitleText = null!;
    Text LevelText = null!;
    Text PriceText = null!;

    bool isUser;

    public static SuspensionListEntry Add(GameObject list)
    {
        Button button = list.AddButton("", null, ButtonKind.Card);
        button.Object.Name = "Setup";
        Row row = button.Object.Add<Row>();
        (row.Padding, row.Across) = (new Vector2(16, 14), Align.Centre);
        SuspensionListEntry entry = button.Object.Add<SuspensionListEntry>();
        entry.MyButton = button;
        entry.TitleText = button.Object.AddText("", TextStyle.Strong).Growing();
        entry.LevelText = button.Object.AddText("", TextStyle.Small, Tone.Quiet);
        entry.PriceText = button.Object.AddText("", TextStyle.Strong);
        return entry;
    }

    public void Init(bool isUser, bool owned, string title, int price, int lvl, Action? onPress)
    {
        this.isUser = isUser;
        // Titles that the player wrote are shown as they are; the others are ids of texts.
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
