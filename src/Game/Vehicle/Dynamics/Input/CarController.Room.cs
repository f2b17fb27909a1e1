namespace Vostrane.Game;

/// <summary>Driver's input as it is sent to the others in a room, whose copies of the vehicle drive by it.</summary>
public partial class CarController : IObserved
{
    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            stream.Send(throttleTime);
            stream.Send(throttleReleaseTime);
            stream.Send(steerTime);
            stream.Send(steerReleaseTime);
            stream.Send(brakesTime);
            stream.Send(brakesReleaseTime);
            stream.Send(throttleInput);
            stream.Send(brakeInput);
            stream.Send(steerInput);
            stream.Send(handbrakeInput);
            stream.Send(tankSteer);
            return;
        }
        throttleTime = stream.Receive(throttleTime);
        throttleReleaseTime = stream.Receive(throttleReleaseTime);
        steerTime = stream.Receive(steerTime);
        steerReleaseTime = stream.Receive(steerReleaseTime);
        brakesTime = stream.Receive(brakesTime);
        brakesReleaseTime = stream.Receive(brakesReleaseTime);
        throttleInput = Maths.Clamp01(stream.Receive(throttleInput));
        brakeInput = Maths.Clamp01(stream.Receive(brakeInput));
        steerInput = Math.Clamp(stream.Receive(steerInput), -1, 1);
        handbrakeInput = Maths.Clamp01(stream.Receive(handbrakeInput));
        tankSteer = stream.Receive(tankSteer);
        if (!mpReady || vehicleInfo is not { mpInited: true })
            steerInput = brakeInput = throttleInput = handbrakeInput = 0;
    }
}
