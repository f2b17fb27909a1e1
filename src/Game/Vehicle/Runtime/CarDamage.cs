namespace Vostrane.Game;

/// <summary>What blows do to a vehicle.</summary>
public partial class CarDamage : Component
{
    /// <summary>Wheels and springs can be damaged.</summary>
    public bool damageAllowed;
    public bool isDerbyOrCrawl;
}
