namespace Vostrane.Game;

/// <summary>
/// Tracks and watertight hull of an amphibious vehicle: they turn it on land, and in water it swims, paddles and rights
/// itself.
/// </summary>
static class AmphibiousDrive
{
    // Metres per second squared of lift, and the gains of righting, paddling and steering in water.
    const float Lift = 2;
    const float Righting = 6;
    const float Paddling = 3;
    const float Steering = 8;

    /// <summary>How strongly tracks turn a vehicle on land, beyond what their drag does.</summary>
    const float LandSteering = 20;

    /// <summary>Share of the vehicle that must lie in water before it swims.</summary>
    const float Draught = 0.05f;

    /// <summary>Radians a second.</summary>
    const float FastestTurn = 1.2f;

    /// <summary>Damping of bobbing in water, per second.</summary>
    const float Calm = 3;

    /// <summary>Moves the vehicle for a step, and answers whether it swims.</summary>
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
        // Turning faster gets less help, so that nothing spins like a top.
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
