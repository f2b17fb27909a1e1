namespace Vostrane.Game;

/// <summary>
/// Health of one wheel's spring, damper and hub: 1 is intact, 0 is broken, and -1 means that the vehicle has no such wheel.
/// </summary>
[Serializable]
public struct PerWheelHealthContainer(float springHealth, float damperHealth, float hubHealth)
{
    public float springHealth = springHealth;
    public float damperHealth = damperHealth;
    public float hubHealth = hubHealth;

    public static PerWheelHealthContainer[] Intact(int wheels)
    {
        var health = new PerWheelHealthContainer[wheels];
        Array.Fill(health, new PerWheelHealthContainer(1, 1, 1));
        return health;
    }
}
