namespace Vostrane.Game;

public partial class Drivetrain
{
    /// <summary>Swims instead of sinking.</summary>
    public bool floatable;

    // Metres per second squared of lift, and the gains of righting, paddling and steering in water.
    public float floatationForceMult = 1;
    public float floatTorqueMult = 1;
    public float floatationThrottleMult = 1;
    public float floatationSteerMult = 1;

    /// <summary>How strongly tracks turn a vehicle on land, beyond what their drag does.</summary>
    public float cheatSteerMult = 50;

    /// <summary>Radians a second.</summary>
    const float FastestTurn = 1.2f;

    /// <summary>How fast water ends its bobbing, per second.</summary>
    const float Calm = 3;

    void Float()
    {
        bool tracks = carController is { tankSteer: true };
        float along = gear <= 0 ? -0.6f : 1;
        float turn = along * (carController == null ? 0 : carController!.steering) * throttle;
        // Nothing spins like a top: the faster it turns already, the less it is helped.
        float turning = Vector3.Dot(body!.AngularVelocity, Vector3.UnitY) * MathF.Sign(turn);
        turn *= Maths.Clamp01(1 - turning / FastestTurn);
        floating = floatable && submersion > (tracks ? 0.05f : 0.25f);
        if (vehicleInfo!.animated)
            return;
        if (floating)
        {
            Vector3 up = Object.Up;
            Quaternion upright = Angles.FromTo(up, Vector3.UnitY);
            body!.AddForce(
                Vector3.UnitY * ((floatationForceMult - Calm * body.Velocity.Y) * submersion)
                    + Object.Forward * (along * throttle * floatationThrottleMult * submersion),
                ForceKind.Acceleration
            );
            Vector3 rocking = Maths.ProjectOnPlane(body.AngularVelocity, Vector3.UnitY);
            body.AddTorque(
                new Vector3(upright.X, upright.Y, upright.Z) * (floatTorqueMult * submersion)
                    - rocking * (4 * Calm * submersion)
                    + Vector3.UnitY * (submersion * floatationSteerMult * turn),
                ForceKind.Acceleration
            );
        }
        else if (tracks && AllOnGround())
            body!.AddTorque(
                Vector3.UnitY
                    * (
                        cheatSteerMult
                        * turn
                        * (1 - submersion)
                        * Math.Clamp((velo + 1) * 0.1f, 0, 1)
                    ),
                ForceKind.Acceleration
            );
    }
}
