namespace Vostrane.Game;

/// <summary>Says how many points are missing for a purchase.</summary>
public sealed class NotEnoughMoneyModal : Component
{
    public Text Missing = null!;

    public void PrepNotEnoughMoney(int moneyDeficit) =>
        Missing.Content = Amounts.Amount(moneyDeficit, Currency.Points);
}
