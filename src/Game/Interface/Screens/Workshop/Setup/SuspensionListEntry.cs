namespace Vostrane.Game;

/// <summary>A row in the list of complete suspension setups: its name, the suspension level it needs, and its price.</summary>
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
        // Names typed by the player are shown as they are; those of built-in setups are text ids to translate.
        TitleText.Content = isUser ? title : TextManager.GetText(title);
        LevelText.Content = Labels.T("SetupLevel", lvl);
        PriceText.Content = Amounts.Amount(price, Currency.Gold);
        PriceText.Object.Active = !owned;
        MyButton.OnClick = onPress;
        SetDelMode(false);
    }

    /// <summary>In delete mode, colours the setups that a click would delete; only the player's own can be deleted.</summary>
    public void SetDelMode(bool del) =>
        TitleText.Tone =
            !isUser ? Tone.Accent
            : del ? Tone.Bad
            : Tone.Good;
}
