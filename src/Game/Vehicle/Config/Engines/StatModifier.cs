namespace Vostrane.Game;

/// <summary>Change of one figure by an engine modification.</summary>
[Serializable]
public class StatModifier
{
    public StatType statType;
    public float value;
}
