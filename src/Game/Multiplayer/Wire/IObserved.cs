namespace Vostrane.Game;

/// <summary>A component whose state is sent to the other players of a room all the time.</summary>
public interface IObserved
{
    /// <summary>Writes the component's values to the stream, or reads its owner's in the same order.</summary>
    void Serialize(RoomStream stream);
}
