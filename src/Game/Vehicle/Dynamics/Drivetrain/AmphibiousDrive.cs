namespace Vostrane.Game;

/// <summary>
/// Moves an amphibious vehicle: steers with its tracks on land, and makes it float, paddle and right itself in water.
/// </summary>
static class AmphibiousDrive
{
    // Accelerations in water, in metres or radians per second squared: upwards (Lift), towards upright (Righting), forwards
    // (Paddling) and by steering (Steering).
    const float Lift = 2;
    const float Righting = 6;
    const float Paddling = 3;
    const float Steering = 8;

    /// <summary>Strongest turning acceleration on land, in radians per second squared, with full throttle and steering.</summary>
    const float LandSteering = 20;

    /// <summary>Fraction of the vehicle that must be under water before it floats, 0 to 1.</summary>
    const float Draught = 0.05f;

    /// <summary>Highest turning speed in radians per second.</summary>
    const float FastestTurn = 1.2f;

    /// <summary>
    /// Damping of an amphibious vehicle in water. For each metre per second at which it rises or sinks, it is slowed by this
    /// many metres per second squared. Rocking is damped four times as much.
    /// </summary>
    const float Calm = 3;

    /// <summary>Moves the vehicle for one physics step. Returns whether it is floating.</summary>
    public static bool Step(Drivetrain drive)
    {
        float submersion = drive.submersion;
        bool swims = submersion > Draught;
        if (drive.vehicleInfo!.animated)
            return swims;
        RigidBody body = drive.body!;
        float along = drive.Gearbox.gear <= 0 ? -0.6f : 1;
        float turn =
            along
            * (drive.carController == null ? 0 : drive.carController!.steering)
            * drive.throttle;
        // Reduce the steering force at high turning speeds, so that the vehicle doesn't spin.
        float turning = Vector3.Dot(body.AngularVelocity, Vector3.UnitY) * MathF.Sign(turn);
        turn *= Maths.Clamp01(1 - turning / FastestTurn);
        if (swims)
            Swim(drive, body, along * drive.throttle, turn);
        else if (drive.AllOnGround())
            body.AddTorque(
                Vector3.UnitY
                    * (
                        LandSteering
                        * turn
                        * (1 - submersion)
                        * Math.Clamp((drive.velo + 1) * 0.1f, 0, 1)
                    ),
                ForceKind.Acceleration
            );
        return swims;
    }

    static void Swim(Drivetrain drive, RigidBody body, float thrust, float turn)
    {
        float submersion = drive.submersion;
        Quaternion upright = Angles.FromTo(drive.Object.Up, Vector3.UnitY);
        body.AddForce(
            Vector3.UnitY * ((Lift - Calm * body.Velocity.Y) * submersion)
                + drive.Object.Forward * (thrust * Paddling * submersion),
            ForceKind.Acceleration
        );
        Vector3 rocking = Maths.ProjectOnPlane(body.AngularVelocity, Vector3.UnitY);
        body.AddTorque(
            new Vector3(upright.X, upright.Y, upright.Z) * (Righting * submersion)
                - rocking * (4 * Calm * submersion)
                + Vector3.UnitY * (submersion * Steering * turn),
            ForceKind.Acceleration
        );
    }
}
