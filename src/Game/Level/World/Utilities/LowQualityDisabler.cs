namespace Vostrane.Game;

/// <summary>Hides the object that it is added to if the player has chosen the lowest quality level.</summary>
public partial class LowQualityDisabler : Component
{
    protected override void OnEnabled()
    {
        if (SettingsDataManager.qualityLevel.Value == 0)
            Object.Active = false;
    }
}
