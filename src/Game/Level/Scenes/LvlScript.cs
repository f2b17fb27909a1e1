namespace Vostrane.Game;

/// <summary>Saves the player's progress: the number of the level that he finished last.</summary>
public sealed class LvlScript : BaseComponent
{
    /// <summary>
    /// Despite the name, this isn't the current level, but the lowest level number that is saved as progress. It is always 2,
    /// so finishing level 1 saves nothing.
    /// </summary>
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
