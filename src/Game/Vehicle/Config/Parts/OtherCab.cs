namespace Vostrane.Game;

/// <summary>Marks a part that takes the place of the body's own cabin.</summary>
public class OtherCab : Component
{
    /// <summary>Open cab: the driver is seen from afar, and the engine is heard inside.</summary>
    [LevelValue]
    public bool isOpen;
}
