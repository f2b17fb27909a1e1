namespace Vostrane.Game;

/// <summary>Leads from a screen's buttons to the levels.</summary>
public sealed class LevelLoadRelay : UiRelayGeneric
{
    public void LoadLevel(int level) => Ui.Living()?.Travel.LoadLevel(level);

    /// <summary>Levels that players have made.</summary>
    public void OpenRepo() => ShowModalEnum(UIManager.ModalsEnum.CustomLevelRepository);
}
