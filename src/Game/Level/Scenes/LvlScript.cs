namespace Vostrane.Game;

/// <summary>Notes on the level's camera which level was finished last.</summary>
public sealed class LvlScript : BaseComponent
{
    /// <summary>The first level does not count as progress.</summary>
    public int currentLvl { get; private set; }

    public int thisLevelNum;

    protected override void OnCreated() => currentLvl = 2;

    public void saveLvlComplete()
    {
        if (thisLevelNum < currentLvl)
            return;
        Preferences.SetInt("CurrentLvl", thisLevelNum);
        Preferences.Save();
    }
}
