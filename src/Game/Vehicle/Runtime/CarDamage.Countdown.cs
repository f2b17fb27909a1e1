namespace Vostrane.Game;

public partial class CarDamage
{
    /// <summary>Game time from which blows count again.</summary>
    public double damageFrom;

    /// <summary>A vehicle that was just put down takes no damage for 3 s.</summary>
    public void ResetCountdown() => damageFrom = Clock.Time + 3;
}
