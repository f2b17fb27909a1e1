namespace Vostrane.Game;

/// <summary>The picture of a thing to use up, with how many there are.</summary>
public sealed class ConsumableInfo : Component
{
    public Picture itemImage = null!;
    public Text itemAmountText = null!;

    public void Refresh(PremiumConsumable.ConsumableType type, int amount)
    {
        itemImage.Sprite = PremiumConsumable.PictureOf(type);
        itemAmountText.Content = $"{amount}";
        itemImage.Colour = itemAmountText.Colour = PremiumConsumable.colors[(int)type];
    }
}
