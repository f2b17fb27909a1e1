namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>Plays the interface's sounds. It is a component of the same object as this manager.</summary>
    public UISoundManager? UISM { get; private set; }

    /// <summary>Plays the sound of a control when it is used.</summary>
    static void Hear(Selectable used)
    {
        if (GetInstance() is not { UISM: { } sounds } || sounds == null)
            return;
        switch (used)
        {
            case Toggle toggle:
                sounds.PlayToggle(!toggle.IsOn);
                break;
            case Slider:
                sounds.PlaySlider(true);
                break;
            default:
                sounds.PlayNavigation();
                break;
        }
    }

    internal void PlayNavigation()
    {
        if (UISM != null)
            UISM!.PlayNavigation();
    }
}
