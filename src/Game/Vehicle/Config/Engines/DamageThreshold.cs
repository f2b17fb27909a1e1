namespace Vostrane.Game;

/// <summary>Strain limit of an engine part, for one cause of wear.</summary>
[Serializable]
public class DamageThreshold
{
    public DamageType damageType;
    public float maxThreshold;
}
