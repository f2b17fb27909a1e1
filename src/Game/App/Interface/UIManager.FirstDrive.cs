namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Before the first drive a newcomer sees the keys and chooses how to steer by mouse or finger.</summary>
    partial void PrepareMenu(MenusEnum menu)
    {
        if (menu == MenusEnum.InGameUI && !isMenu && !NativeManager.isUnsaved)
            ShowControlsModalWithCheck();
    }
}
