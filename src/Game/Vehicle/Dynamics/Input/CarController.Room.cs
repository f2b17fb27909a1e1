namespace Vostrane.Game;

/// <summary>Sends the driver's inputs to the other players in a room, whose copies of the vehicle use them.</summary>
public partial class CarController : IObserved
{
    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            stream.Send(Spec.throttleTime);
            stream.Send(Spec.throttleReleaseTime);
            stream.Send(Spec.steerTime);
            stream.Send(Spec.steerReleaseTime);
            stream.Send(Spec.brakesTime);
            stream.Send(Spec.brakesReleaseTime);
            stream.Send(throttleInput);
            stream.Send(brakeInput);
            stream.Send(steerInput);
            stream.Send(handbrakeInput);
            stream.Send(tankSteer);
            return;
        }
        // Receive the values in the order in which the other player's game sends them.
        Spec = Spec with
        {
            throttleTime = stream.Receive(Spec.throttleTime),
            throttleReleaseTime = stream.Receive(Spec.throttleReleaseTime),
            steerTime = stream.Receive(Spec.steerTime),
            steerReleaseTime = stream.Receive(Spec.steerReleaseTime),
            brakesTime = stream.Receive(Spec.brakesTime),
            brakesReleaseTime = stream.Receive(Spec.brakesReleaseTime),
        };
        PressPedals(
            Maths.Clamp01(stream.Receive(throttleInput)),
            Maths.Clamp01(stream.Receive(brakeInput)),
            Math.Clamp(stream.Receive(steerInput), -1, 1),
            Maths.Clamp01(stream.Receive(handbrakeInput))
        );
        SteerByTracks(stream.Receive(tankSteer));
        if (!mpReady || vehicleInfo is not { mpInited: true })
            PressPedals(0, 0, 0, 0);
    }
}
