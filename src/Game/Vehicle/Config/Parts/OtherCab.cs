namespace Vostrane.Game;

/// <summary>Marks a part that takes the place of the body's own cabin.</summary>
public class OtherCab : Component
{
    /// <summary>One sees the driver from afar and hears the engine inside.</summary>
    public bool isOpen;
}
