namespace Vostrane.Game;

/// <summary>Stores the number of the last level that the player finished. The component is on the level's camera.</summary>
public sealed class LvlScript : BaseComponent
{
    /// <summary>
    /// Lowest level number that is saved as progress, not the current level. It is 2, so finishing the first level saves
    /// nothing.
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
