namespace Vostrane.Game;

/// <summary>Sends the drivetrain's state to the other players in a room, whose copies of the vehicle follow it.</summary>
public partial class Drivetrain : IObserved
{
    const float Fastest = 25000;

    /// <summary>Greatest engine speed that is accepted from another player's game, as a multiple of the engine's own limit.</summary>
    const float MostRevs = 1.3f;

    /// <summary>
    /// Greatest speed in radians a second at which the wheels of another player's standing vehicle spin. While it drives, they
    /// may turn faster than they roll by as much. Wheels that spin much faster would throw the copy about.
    /// </summary>
    const float FastestSpin = 100;

    /// <summary>
    /// Greatest wheel health that is accepted from another player's game. An intact standard wheel has 1, a better one more.
    /// </summary>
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
        stream.Send(Engine.rpm);
        stream.Send(Engine.engineAngularVelo);
        stream.Send(Gearbox.gear);
        stream.Send(clutch.clutchPosition);
        stream.Send(Gearbox.lowGearEngaged);
        stream.Send(Gearbox.nextGear);
        stream.Send(Gearbox.changingGear);
        stream.Send(Differentials.differentialSpeed);
        stream.Send(Differentials.rwdOn);
        stream.Send(dirtAmount);
        foreach (Wheel wheel in axles!.allWheels)
        {
            stream.Send(wheel.angularVelocity);
            stream.Send(wheel.Mud.InTread);
            stream.Send(wheel.Health.hubHealth);
            stream.Send(wheel.Health.damperHealth);
            stream.Send(wheel.Health.springHealth);
            stream.Send(wheel.Health.steeringHealth);
            stream.Send(wheel.Health.isBroken);
        }
        stream.Send(Engine.nitrousMult);
        stream.Send(isSlavedToAnotherVehicle);
    }

    void Read(RoomStream stream)
    {
        // If a received engine speed isn't a valid number, the idle speed is used instead.
        // An engine that turns much faster than its own limit would only be heard as a shriek.
        forcedRpm = Math.Clamp(stream.Receive(Engine.minRPM), 0, MostRevs * Engine.maxRPM);
        forcedEngineAngularVelo = Math.Clamp(
            stream.Receive(Engine.minRPM * Engine.RPM2angularVelo),
            0,
            Fastest
        );
        int gear = ReceiveGear(Gearbox.gear);
        clutch.Follow(Maths.Clamp01(stream.Receive(clutch.clutchPosition)));
        bool isLow = stream.Receive(Gearbox.lowGearEngaged);
        int next = ReceiveGear(Gearbox.nextGear);
        Gearbox.Follow(gear, next, stream.Receive(Gearbox.changingGear), isLow);
        float driveline = Math.Clamp(stream.Receive(0f), -Fastest, Fastest);
        Differentials.Follow(driveline, stream.Receive(Differentials.rwdOn));
        dirtAmount = Math.Clamp(stream.Receive(dirtAmount), 0, 100);
        // Of the wheel speeds that the other game sends, only the slip is used: how much faster each wheel turns than it
        // would roll. The full speed is out of date on arrival and would make the wheel slide or spin here.
        float speed = vehicleInfo!.smoother.Living()?.OwnersSpeed ?? signedVelo;
        for (int i = 0; i < axles!.allWheels.Length; i++)
        {
            Wheel wheel = axles.allWheels[i];
            float rolling = speed / wheel.radius;
            float spin = Math.Clamp(
                stream.Receive(0f),
                MathF.Min(rolling, 0) - FastestSpin,
                MathF.Max(rolling, 0) + FastestSpin
            );
            Differentials.Follow(i, spin - rolling, stream.Receive(wheel.Mud.InTread));
            // Keep the order of these arguments: it is the order in which the other game sends the values.
            wheel.Health.Follow(
                hub: ReceiveHealth(wheel.Health.hubHealth),
                damper: ReceiveHealth(wheel.Health.damperHealth),
                spring: ReceiveHealth(wheel.Health.springHealth),
                steering: ReceiveHealth(wheel.Health.steeringHealth)
            );
            bool isBroken = stream.Receive(wheel.Health.isBroken);
            if (isBroken && !wheel.Health.isBroken)
            {
                if (View.MayCause("broken wheels", 20, 0.5))
                    wheel.Health.BreakWheel(true, false);
            }
            else if (!isBroken && wheel.Health.isBroken)
                wheel.Health.UnBreak(true);
        }
        Engine.InjectNitrous(Math.Clamp(stream.Receive(Engine.nitrousMult), 1, 3));
        isSlavedToAnotherVehicle = stream.Receive(isSlavedToAnotherVehicle);

        float ReceiveHealth(float known) => Math.Clamp(stream.Receive(known), 0, HealthiestWheel);

        int ReceiveGear(int known) =>
            Math.Clamp(stream.Receive(known), 0, Gearbox.gearRatios.Length - 1);
    }
}
