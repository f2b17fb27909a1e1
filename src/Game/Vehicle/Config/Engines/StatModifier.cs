namespace Vostrane.Game;

/// <summary>By how much a modification changes one figure.</summary>
[Serializable]
public class StatModifier
{
    public StatType statType;
    public float value;
}
