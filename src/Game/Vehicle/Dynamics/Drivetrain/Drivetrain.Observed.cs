namespace Vostrane.Game;

/// <summary>Engine, gears and wheels as their owner has them: in a room the copies of the vehicle follow.</summary>
public partial class Drivetrain : IObserved
{
    const float Fastest = 25000;

    /// <summary>Good parts are worth more than 1 when they are whole.</summary>
    const float HealthiestWheel = 10;

    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
            Write(stream);
        else
            Read(stream);
    }

    void Write(RoomStream stream)
    {
        stream.Send(rpm);
        stream.Send(engineAngularVelo);
        stream.Send(gear);
        stream.Send(clutchPosition);
        stream.Send(lowGearEngaged);
        stream.Send(nextGear);
        stream.Send(changingGear);
        stream.Send(differentialSpeed);
        stream.Send(rwdOn);
        stream.Send(dirtAmount);
        foreach (Wheel wheel in axles!.allWheels)
        {
            stream.Send(wheel.angularVelocity);
            stream.Send(wheel.muddiness);
            stream.Send(wheel.hubHealth);
            stream.Send(wheel.damperHealth);
            stream.Send(wheel.springHealth);
            stream.Send(wheel.steeringHealth);
            stream.Send(wheel.isBroken);
        }
        stream.Send(nitrousMult);
        stream.Send(isSlavedToAnotherVehicle);
    }

    void Read(RoomStream stream)
    {
        // A value that is no number is the one of an idling engine.
        forcedRpm = Math.Clamp(stream.Receive(minRPM), 0, Fastest);
        forcedEngineAngularVelo = Math.Clamp(stream.Receive(minRPM * RPM2angularVelo), 0, Fastest);
        gear = ReceiveGear(gear);
        forcedClutchPosition = Maths.Clamp01(stream.Receive(forcedClutchPosition));
        lowGearEngaged = stream.Receive(lowGearEngaged);
        nextGear = ReceiveGear(nextGear);
        changingGear = stream.Receive(changingGear);
        forcedDiffSpeed = Math.Clamp(stream.Receive(0f), -Fastest, Fastest);
        rwdOn = stream.Receive(rwdOn);
        dirtAmount = Math.Clamp(stream.Receive(dirtAmount), 0, 100);
        // How much faster the wheels turn than the vehicle moves, so that they neither slide nor spin by being late.
        float speed = vehicleInfo!.smoother.Living()?.OwnersSpeed ?? signedVelo;
        for (int i = 0; i < axles!.allWheels.Length; i++)
        {
            Wheel wheel = axles.allWheels[i];
            forcedAngularVelocities[i] =
                Math.Clamp(stream.Receive(0f), -Fastest, Fastest) - speed / wheel.radius;
            forcedMuddiness[i] = stream.Receive(forcedMuddiness[i]);
            wheel.hubHealth = ReceiveHealth(wheel.hubHealth);
            wheel.damperHealth = ReceiveHealth(wheel.damperHealth);
            wheel.springHealth = ReceiveHealth(wheel.springHealth);
            wheel.steeringHealth = ReceiveHealth(wheel.steeringHealth);
            bool isBroken = stream.Receive(wheel.isBroken);
            if (isBroken && !wheel.isBroken)
                wheel.BreakWheel(true, false);
            else if (!isBroken && wheel.isBroken)
                wheel.UnBreak(true);
        }
        nitrousMult = Math.Clamp(stream.Receive(nitrousMult), 1, 3);
        isSlavedToAnotherVehicle = stream.Receive(isSlavedToAnotherVehicle);

        float ReceiveHealth(float known) => Math.Clamp(stream.Receive(known), 0, HealthiestWheel);

        int ReceiveGear(int known) => Math.Clamp(stream.Receive(known), 0, gearRatios.Length - 1);
    }
}
