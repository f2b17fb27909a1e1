namespace Vostrane.Game;

/// <summary>Takes its object out of the scene at the lowest quality.</summary>
public partial class LowQualityDisabler : Component
{
    protected override void OnEnabled()
    {
        if (SettingsDataManager.qualityLevel.Value == 0)
            Object.Active = false;
    }
}
