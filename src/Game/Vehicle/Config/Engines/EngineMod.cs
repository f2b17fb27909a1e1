namespace Vostrane.Game;

/// <summary>An engine modification: what it costs, which engines take it and what it changes.</summary>
[Serializable]
public class EngineMod
{
    public string modId = "";
    public string modName = "";
    public EngineModType modType;
    public EngineModSubType subType;
    public int goldPrice;
    public bool goldOnly;
    public int cashPrice;
    public bool petrol;
    public bool diesel;
    public bool cantHaveForcedInduction;
    public bool cantHaveSnorkel;
    public List<DamageThreshold> damageThresholds = [];
    public List<StatModifier> modifiers = [];
}
