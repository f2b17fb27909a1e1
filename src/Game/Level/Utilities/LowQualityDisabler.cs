namespace Vostrane.Game;

/// <summary>Takes its object out of the scene at the lowest quality.</summary>
public partial class LowQualityDisabler : Component
{
    protected override void OnEnabled()
    {
        if (Preferences.GetInt("QUAL", 1) == 0)
            Object.Active = false;
    }
}
