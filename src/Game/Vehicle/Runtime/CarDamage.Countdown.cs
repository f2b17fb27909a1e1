namespace Vostrane.Game;

public partial class CarDamage
{
    /// <summary>Game time from which blows count again.</summary>
    public double damageFrom;

    /// <summary>A vehicle that was just put down takes no damage for 3 s, and gets back what it lost.</summary>
    public void ResetCountdown()
    {
        damageFrom = Clock.Time + 3;
        if (Preferences.GetBool("repairWhenReset", true))
            ResetAttachments();
    }
}
