namespace Vostrane.Game;

/// <summary>Says how much gold is missing for a purchase.</summary>
public sealed class NotEnoughGoldModal : Component
{
    public Text Missing = null!;

    public void PrepNotEnoughGoldModal(int goldDeficit) =>
        Missing.Content = Amounts.Amount(goldDeficit, Currency.Gold);
}
