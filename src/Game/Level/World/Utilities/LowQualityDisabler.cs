namespace Vostrane.Game;

/// <summary>Removes its object from the scene at the lowest quality setting.</summary>
public partial class LowQualityDisabler : Component
{
    protected override void OnEnabled()
    {
        if (SettingsDataManager.qualityLevel.Value == 0)
            Object.Active = false;
    }
}
