namespace Vostrane.Game;

/// <summary>How much of one strain an engine part bears.</summary>
[Serializable]
public class DamageThreshold
{
    public DamageType damageType;
    public float maxThreshold;
}
