namespace Vostrane.Game;

/// <summary>Something whose state goes to the other players of a room all the time.</summary>
public interface IObserved
{
    /// <summary>Sends its values, or takes those of its owner in the same order.</summary>
    void Serialize(RoomStream stream);
}
