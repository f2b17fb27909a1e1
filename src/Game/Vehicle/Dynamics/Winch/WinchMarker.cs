namespace Vostrane.Game;

/// <summary>Marks the position where a winch's hook is attached, and sends it to the other players.</summary>
public sealed class WinchMarker : Component, IObserved
{
    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
            stream.Send(Position);
        else
            Position = stream.Receive(Position);
    }
}
