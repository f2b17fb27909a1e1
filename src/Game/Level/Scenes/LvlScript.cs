namespace Vostrane.Game;

/// <summary>Notes on the level's camera which level was finished last.</summary>
public sealed class LvlScript : BaseComponent
{
    /// <summary>Lowest level number that counts as progress: the first level does not.</summary>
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
