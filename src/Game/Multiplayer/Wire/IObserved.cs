namespace Vostrane.Game;

/// <summary>A component whose state is sent to the other players of a room all the time.</summary>
public interface IObserved
{
    /// <summary>Writes the component's values if this game controls the object, or else reads them in the same order.</summary>
    void Serialize(RoomStream stream);
}
