using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Shows what was bought, and what it is good for.</summary>
public sealed class PremiumInfoModal : Component
{
    public ConsumableInfo Consumable = null!;
    public Text ItemName = null!;
    public Text Use = null!;

    public void Refresh(ConsumableType type, int amount)
    {
        Consumable.Refresh(type, amount);
        ItemName.Content = NameOf(type);
        Use.Content = Labels.T($"item_{type}Use");
    }
}
