namespace Vostrane.Game;

/// <summary>Marks the place where a winch's hook holds, also in the games of the others.</summary>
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
