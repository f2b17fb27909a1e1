namespace Vostrane.Game;

/// <summary>Things that are used up while driving; the account holds them.</summary>
public partial class BackendLogin
{
    /// <summary>A kind of thing that is bought and used up.</summary>
    public static class PremiumConsumable
    {
        public enum ConsumableType
        {
            FieldWash = 0,
            Wax = 1,
            HydroCoat = 2,
            Nitrous = 3,
            WinchAnchor = 6,
        }
    }

    static readonly Dictionary<PremiumConsumable.ConsumableType, int> consumables = [];

    /// <summary>How many the player has; none without an account.</summary>
    public static int GetConsumable(PremiumConsumable.ConsumableType type) =>
        consumables.GetValueOrDefault(type);

    public static void UseConsumable(PremiumConsumable.ConsumableType type, int count) =>
        consumables[type] = Math.Max(0, GetConsumable(type) - count);
}
