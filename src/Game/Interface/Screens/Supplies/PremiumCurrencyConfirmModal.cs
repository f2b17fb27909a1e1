using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Asks whether a bundle of things shall be bought for gold.</summary>
public sealed class PremiumCurrencyConfirmModal : Component
{
    public ConsumableInfo Consumable = null!;
    public Text ItemName = null!;
    public Text PriceText = null!;
    public Button ConfirmButton = null!;

    public void Refresh(ConsumableType type, int amount, int price, Action action)
    {
        Consumable.Refresh(type, amount);
        ItemName.Content = NameOf(type);
        PriceText.Content = $"{price} {CurrencySprites.gold}";
        ConfirmButton.OnClick = MoneyManager.Instance!.Gold >= price ? action : null;
        UIManager
            .Instance!.Modal(UIManager.ModalsEnum.PremiumInfo)
            .GetInChildren<PremiumInfoModal>(true)!
            .Refresh(type, amount);
    }
}
