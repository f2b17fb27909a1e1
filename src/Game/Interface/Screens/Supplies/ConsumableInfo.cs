using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Shows the picture of a consumable and a number, such as how many the player has or has just bought.</summary>
sealed class ConsumableInfo(Picture itemImage, Text itemAmountText)
{
    /// <summary>
    /// Adds a row with a picture and a number to a window about a consumable, as its heading. Both are filled in later.
    /// </summary>
    public static ConsumableInfo Add(GameObject panel)
    {
        Row row = panel.AddRow("Thing");
        row.Gap = 20;
        return new ConsumableInfo(
            row.Object.AddIcon("supplies").Square(Room.Tiny),
            row.Object.AddText("", TextStyle.BigFigure)
        );
    }

    /// <summary>What a consumable does, with the key or gamepad button for it if it has one.</summary>
    public static string UseOf(ConsumableType type) =>
        Labels.T($"item_{type}Use", KeyGuide.NameOf(Keys.Nitrous));

    public void Refresh(ConsumableType type, int amount)
    {
        itemImage.Sprite = PictureOf(type);
        itemAmountText.Content = $"{amount}";
        itemImage.Tone = Tone.Accent;
    }
}
