namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>The interface's sounds, on the same object.</summary>
    public UISoundManager? UISM;

    partial void PlayNavigation()
    {
        if (UISM != null)
            UISM!.PlayNavigation();
    }
}
