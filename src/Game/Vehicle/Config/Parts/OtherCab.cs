namespace Vostrane.Game;

/// <summary>Marks a part that takes the place of the body's own cabin.</summary>
public class OtherCab : Component
{
    /// <summary>Whether the cabin is open. Then the driver is visible from a distance too, and the engine is loud inside.</summary>
    [LevelValue]
    public bool isOpen;
}
