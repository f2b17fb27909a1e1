namespace Vostrane.Game;

public partial class Wheel
{
    /// <summary>Damage from one contact: the impulse, the speed of the blow and what it does to each part.</summary>
    public void ProcessCollision(
        float magnitude,
        float relVelMag,
        float mult,
        float suspensionMult,
        float hubMult
    ) { }

    public void BreakWheel(bool spawnBodies, bool breakCar) { }

    public void UnBreak() { }

    public void LoadHealthWithWait() { }
}
